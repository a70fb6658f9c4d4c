// Every key of the configuration: KEY(type, name, default).
#pragma once

// clang-format off
#define LIBRARY_CONFIG_KEYS(KEY)                                                                   \
    /* The build. */                                                                               \
    KEY(int32_t, APPLI_TYPE, APPLITYPE_ANDROID)                                                    \
    KEY(int32_t, BUILD_TYPE, BUILDTYPE_NORMAL)                                                     \
    KEY(int32_t, APPLI_VERSION, 100)            /* 100 is version 1.00 */                          \
    KEY(bool, DEBUG, true)                                                                         \
    KEY(bool, PTW, false)                                                                          \
    KEY(bool, POST_MARK, true)                                                                     \
    KEY(bool, USE_HEAP_STORAGE, true)           /* storage may open files kept in memory */        \
    KEY(bool, USE_MEMORY, true)                                                                    \
    KEY(bool, USE_MEXA_UNIT1, true)                                                                \
    KEY(bool, COUNT_ENABLE, true)               /* what is drawn is counted, below */              \
    KEY(bool, PRINT, true)                      /* Log writes */                                   \
    KEY(bool, USE_UNUSE_CHECK, true)            /* pictures that are not used expire */            \
    KEY(bool, NUMPADCONTROL, false)                                                                \
    KEY(bool, FAST_BRIGHTNESS, true)                                                               \
    KEY(int32_t, LANGUAGE, -1)                  /* 0 Japanese, 1 English, -1 the device's */       \
    KEY(bool, TRANSLATE, true)                  /* the language may follow the device */           \
    KEY(bool, NEXA_EDITOR, false)                                                                  \
    KEY(std::string, AD_UNIT_ID, "")                                                               \
    KEY(int32_t, AD_SIZE, 0)                                                                       \
    KEY(int32_t, AD_LOCATION, 1)                                                                   \
    KEY(bool, FULLSCREEN, false)                                                                   \
    KEY(bool, ICLOUD, false)                                                                       \
    KEY(bool, ICLOUD_V2, false)                                                                    \
    KEY(bool, LOCALIZE_FONT_SCALE, true)                                                           \
    KEY(bool, LOWDEPTH_TEST, false)                                                                \
    KEY(bool, LANDSCAPE_GAME, false)                                                               \
    KEY(bool, MULTI_USER_ENABLE, false)                                                            \
    KEY(bool, SAVEDATA_LOCALIZE, false)         /* texts in saves are translated */                \
    KEY(std::string, ROOT_FOLDER, "")           /* in front of preference keys and asset paths */  \
    KEY(bool, MULTIPLE_PACKAGE, false)                                                             \
    KEY(bool, FRAMEWORK, false)                 /* set by the framework's start */                 \
    KEY(bool, MU_VC_APPEND_JA, false)                                                              \
    KEY(bool, FAST_LOADER, false)                                                                  \
    KEY(bool, HTTPS, false)                     /* turns http addresses into https ones */         \
    KEY(bool, SCREEN_ROTATION, false)                                                              \
    KEY(bool, ASIA_FONT_SCALE, false)                                                              \
    /* Languages offered. */                                                                       \
    KEY(bool, LANG_EN_ENABLE, true)                                                                \
    KEY(bool, LANG_CN_ENABLE, true)                                                                \
    KEY(bool, LANG_TW_ENABLE, true)                                                                \
    KEY(bool, LANG_KR_ENABLE, true)                                                                \
    KEY(bool, LANG_TH_ENABLE, true)                                                                \
    KEY(bool, LANG_FR_ENABLE, true)                                                                \
    KEY(bool, LANG_DE_ENABLE, true)                                                                \
    KEY(bool, LANG_IT_ENABLE, true)                                                                \
    KEY(bool, LANG_ES_ENABLE, true)                                                                \
    KEY(bool, LANG_PT_ENABLE, true)                                                                \
    KEY(bool, LANG_RU_ENABLE, true)                                                                \
    KEY(bool, LANG_AR_ENABLE, true)                                                                \
    KEY(bool, LANG_HI_ENABLE, true)                                                                \
    KEY(bool, LANG_TR_ENABLE, true)                                                                \
    /* Shops, advertisements and developer aids. */                                                \
    KEY(bool, USE_STEAM, false)                                                                    \
    KEY(bool, USE_FORMEDITOR, false)                                                               \
    KEY(std::string, MAINPRODUCT_ID, "")                                                           \
    KEY(bool, USE_ADVERTISING_ID, false)                                                           \
    KEY(std::string, BUILD_TIMESTAMP, "")                                                          \
    KEY(bool, PURCHASE_CONSUMABLE, false)                                                          \
    KEY(int32_t, TOUCH_EFFECT_FPS, 0)           /* 0 or less for no touch effect */                \
    KEY(int32_t, SAFEAREA_TYPE_BOTTOM, SAFEAREA_B_NONE)                                            \
    KEY(bool, LOG_COMPRESS, true)                                                                  \
    KEY(bool, LOG_TAPJOY, true)                                                                    \
    KEY(bool, LOG_STORE, true)                                                                     \
    KEY(bool, TRACE_URL, true)                                                                     \
    KEY(bool, DEBUG_UID, true)                                                                     \
    KEY(std::string, UID, "Tq5VmRgh3KsX")                                                          \
    KEY(bool, ADMOB_ENABLE, false)                                                                 \
    KEY(bool, DEBUG_CMD, true)                                                                     \
    KEY(bool, DEBUG_SEND_SC, false)                                                                \
    KEY(bool, DEBUG_CMD_DEV, true)                                                                 \
    KEY(bool, SHOW_DEBUG, true)                                                                    \
    KEY(bool, SHOW_FPS, true)                                                                      \
    KEY(bool, SHOW_MEM, false)                                                                     \
    KEY(bool, MUTE_SE, true)                                                                       \
    KEY(bool, FPS_UNLIMITED, false)             /* 120 frames a second */                          \
    KEY(bool, SHOW_GUIDEPOINT, true)                                                               \
    KEY(bool, DEBUG_SLOW, true)                                                                    \
    KEY(bool, DEBUG_FAST, true)                                                                    \
    KEY(bool, DEBUG_MONEYUP, true)                                                                 \
    /* Servers of the accounts and notifications; Init chooses them. */                            \
    KEY(std::string, VELMO_ACOUNT_SERVER, "https://account-dev.miyako.invalid/web/")               \
    KEY(std::string, NUMB_SERVER, "https://account-dev.miyako.invalid/numb/")                      \
    KEY(std::string, VELMO_NOTIFICATION_SERVER,                                                    \
        "https://notification-dev.miyako.invalid/android/notification/cgi/")                       \
    KEY(std::string, OLD_SAVENAME, "")                                                             \
    /* What the drawing layer has drawn. */                                                        \
    KEY(int32_t, drawImageCount_, 0)                                                               \
    KEY(int32_t, drawStringCount_, 0)                                                              \
    KEY(int32_t, drawShapeCount_, 0)                                                               \
    KEY(int32_t, drawImageArea_, 0)                                                                \
    KEY(int32_t, drawSourceImageArea_, 0)                                                          \
    KEY(int32_t, createImageArea_, 0)                                                              \
    KEY(int32_t, checkCount_, 0)                                                                   \
    /* The product, and the addresses that Init makes of it. */                                    \
    KEY(int32_t, PID, 25)                                                                          \
    KEY(std::string, PID_NAME, "cGlk")                                                             \
    KEY(std::string, APPLI_NAME, "vw_android_ja")                                                  \
    KEY(std::string, APPLI_TITLE, "")                                                              \
    KEY(std::string, OUTPUT_CSV_NAME, "output")                                                    \
    KEY(std::string, URL_RANKING, "")                                                              \
    KEY(bool, REGIST_ENABLE, false)             /* the server is told of starts … */               \
    KEY(int32_t, REGIST_WAIT, 1)                /* … of every so manieth */                        \
    KEY(std::string, URL_REGIST_SCORE, "")                                                         \
    KEY(std::string, URL_GET_SCORE, "")                                                            \
    KEY(std::string, URL_DATA, "")                                                                 \
    KEY(std::string, URL_SITE, "")                                                                 \
    KEY(std::string, URL_VERSIONUP, "")                                                            \
    KEY(std::string, URL_SP, "")                                                                   \
    KEY(std::string, URL_PACKAGE, "")                                                              \
    KEY(std::string, URL_REVIEW, "")                                                               \
    KEY(std::string, URL_PHP, "")                                                                  \
    KEY(std::string, APP_ID, "")                                                                   \
    KEY(std::string, BASE64_PUBLIC_KEY, "")     /* of the shop that signs receipts */              \
    KEY(bool, INTERNET, true)                                                                      \
    KEY(bool, GUI_INPUTPANEL, false)                                                               \
    KEY(bool, GUI_DIALOG, false)                                                                   \
    KEY(bool, FORM_LANGUAGESELECT, false)                                                          \
    KEY(std::string, CSV_ID, "")                                                                   \
    KEY(std::string, CSV_NAMES, "")
// clang-format on

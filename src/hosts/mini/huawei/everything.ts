// Imports the modules for this runtime, so that the build contains them.
import './AdHuaweiSDKAgent';
import './HuaweiMiniPlatform';
import './LoginHuaweiMiniSDKAgent';
import '../analytics/mainAnalytics';
import './PayHuaweiMiniSDKAgent';

// Imports the classes of this runtime that are found by name, so that the build contains them.
import './AdHuaweiSDKAgent';
import './HuaweiMiniPlatform';
import './LoginHuaweiMiniSDKAgent';
import '../analytics/mainAnalytics';
import './PayHuaweiMiniSDKAgent';

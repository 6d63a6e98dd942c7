// Imports the modules for this runtime, so that the build contains them.
import './AdWXSDKAgent';
import './AnalyticsGravitySDKAgent';
import './LoginMiniWechatSDKAgent';
import './WXPlatform';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayMidasSDKAgent';

// Imports the classes of this runtime that are found by name, so that the build contains them.
import './AdWXSDKAgent';
import './AnalyticsGravitySDKAgent';
import './LoginMiniWechatSDKAgent';
import './WXPlatform';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayMidasSDKAgent';

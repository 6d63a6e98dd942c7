// Agents, managers and platform are found by name: each has to be in the build.
import './AdWXSDKAgent';
import './AnalyticsGravitySDKAgent';
import './LoginMiniWechatSDKAgent';
import './WXPlatform';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayMidasSDKAgent';

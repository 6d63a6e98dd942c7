// Agents, managers and platform are found by name: each has to be in the build.
import './AdHuaweiSDKAgent';
import './HuaweiMiniPlatform';
import './LoginHuaweiMiniSDKAgent';
import '../analytics/mainAnalytics';
import './PayHuaweiMiniSDKAgent';

// Agents, managers and platform are found by name: each has to be in the build.
import './AdQQSDKAgent';
import './LoginQQSDKAgent';
import './QQPlatform';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayQQSDKAgent';

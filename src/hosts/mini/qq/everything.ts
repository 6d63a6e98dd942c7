// Imports the modules for this runtime, so that the build contains them.
import './AdQQSDKAgent';
import './LoginQQSDKAgent';
import './QQPlatform';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayQQSDKAgent';

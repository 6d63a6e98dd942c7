// Imports the classes of this runtime that are found by name, so that the build contains them.
import './AdQQSDKAgent';
import './LoginQQSDKAgent';
import './QQPlatform';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayQQSDKAgent';

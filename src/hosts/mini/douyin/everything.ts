// Imports the modules for this runtime, so that the build contains them.
import './AdTTSDKAgent';
import './DYPlatform';
import './LoginTOOYUESDKAgent';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayTYSDKAgent';
import './takePublisher';

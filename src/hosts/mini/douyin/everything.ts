// Imports the classes of this runtime that are found by name, so that the build contains them.
import './AdTTSDKAgent';
import './DYPlatform';
import './LoginTOOYUESDKAgent';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayTYSDKAgent';
import './takePublisher';

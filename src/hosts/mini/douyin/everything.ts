// Agents, managers and platform are found by name: each has to be in the build.
import './AdTTSDKAgent';
import './DYPlatform';
import './LoginTOOYUESDKAgent';
import '../NetworkWatcher';
import '../UpdateManager';
import '../analytics/mainAnalytics';
import './PayTYSDKAgent';
import './takePublisher';

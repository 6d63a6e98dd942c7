// Imports the modules for this runtime, so that the build contains them.
import './AdVivoSDKAgent';
import './VivoPlatform';
import './LoginMiniVivoSDKAgent';
import './UpdateManager';
import '../analytics/mainAnalytics';
import './PayVivoSDKAgent';

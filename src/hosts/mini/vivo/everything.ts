// Imports the classes of this runtime that are found by name, so that the build contains them.
import './AdVivoSDKAgent';
import './VivoPlatform';
import './LoginMiniVivoSDKAgent';
import './UpdateManager';
import '../analytics/mainAnalytics';
import './PayVivoSDKAgent';

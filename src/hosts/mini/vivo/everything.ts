// Agents, managers and platform are found by name: each has to be in the build.
import './AdVivoSDKAgent';
import './VivoPlatform';
import './LoginMiniVivoSDKAgent';
import './UpdateManager';
import '../analytics/mainAnalytics';
import './PayVivoSDKAgent';

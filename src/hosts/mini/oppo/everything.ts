// Agents, managers and platform are found by name: each has to be in the build.
import './AdOppoSDKAgent';
import './OppoPlatform';
import './LoginMiniOppoSDKAgent';
import '../analytics/mainAnalytics';
import './PayOppoSDKAgent';

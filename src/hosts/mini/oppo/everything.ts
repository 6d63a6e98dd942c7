// Imports the modules for this runtime, so that the build contains them.
import './AdOppoSDKAgent';
import './OppoPlatform';
import './LoginMiniOppoSDKAgent';
import '../analytics/mainAnalytics';
import './PayOppoSDKAgent';

// Imports the classes of this runtime that are found by name, so that the build contains them.
import './AdOppoSDKAgent';
import './OppoPlatform';
import './LoginMiniOppoSDKAgent';
import '../analytics/mainAnalytics';
import './PayOppoSDKAgent';

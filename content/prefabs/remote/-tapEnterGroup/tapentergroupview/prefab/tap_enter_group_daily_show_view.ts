import { playersGroup } from '../../../../kit/presents';

/** The window of the players' group that opens automatically, once a day. */
export default playersGroup('tap_enter_group_daily_show_view');

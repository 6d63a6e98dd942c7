import { playersGroup } from '../../../../kit/presents';

/** The same by itself, once a day. */
export default playersGroup('tap_enter_group_daily_show_view');

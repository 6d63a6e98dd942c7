import { playersGroup } from '../../../../kit/presents';

/** An automatic window that invites the player to a chat group of players, once a day. */
export default playersGroup('tap_enter_group_daily_show_view');

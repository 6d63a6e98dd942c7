import { playersGroup } from '../../../../kit/presents';

/** The window that invites the player to a chat group of players. It opens when the player taps its entrance. */
export default playersGroup('tap_enter_group_view');

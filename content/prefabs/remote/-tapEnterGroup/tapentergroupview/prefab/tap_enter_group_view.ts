import { playersGroup } from '../../../../kit/presents';

/** The window of the players' group that the player opens. */
export default playersGroup('tap_enter_group_view');

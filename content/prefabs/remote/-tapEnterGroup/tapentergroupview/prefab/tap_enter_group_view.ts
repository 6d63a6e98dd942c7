import { playersGroup } from '../../../../kit/presents';

/** The way to the players' group, whenever somebody wants it. */
export default playersGroup('tap_enter_group_view');

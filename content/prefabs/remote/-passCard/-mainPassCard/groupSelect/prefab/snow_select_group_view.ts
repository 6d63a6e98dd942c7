import { groupChoice } from '../../../../../kit/choice';

/** With whom the player is compared in this season. */
export default groupChoice('snow_select_group_view');

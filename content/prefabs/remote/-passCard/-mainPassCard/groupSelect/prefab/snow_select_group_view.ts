import { groupChoice } from '../../../../../kit/choice';

/** The page on which the player chooses a group for the ranking of a pass. */
export default groupChoice('snow_select_group_view');

import { groupChoice } from '../../../../../kit/choice';

/** The page on which the player chooses a group for the season's ranking. */
export default groupChoice('snow_select_group_view');

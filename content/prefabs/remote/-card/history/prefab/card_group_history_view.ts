import { prefabsOf } from '../../../../kit/cardScreens';
import { oldPage } from '../../../../kit/oldPage';
import { screen } from '../../../../kit/view';

/** The groups of earlier seasons, with the player's progress in each group. */
export default screen(
  'card_group_history_view',
  { assets: { prefabs: prefabsOf('remote/-card/history/prefab', ['card_group_cell']) } },
  oldPage('往季卡组'),
);

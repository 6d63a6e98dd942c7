import { prefabsOf } from '../../../../kit/cardScreens';
import { oldPage } from '../../../../kit/oldPage';
import { screen } from '../../../../kit/view';

/** The groups of a season as they were at its end. */
export default screen(
  'card_group_history_view',
  { assets: { prefabs: prefabsOf('remote/-card/history/prefab', ['card_group_cell']) } },
  oldPage('往季卡组'),
);

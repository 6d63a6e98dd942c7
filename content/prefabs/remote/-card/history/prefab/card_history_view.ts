import { prefabsOf } from '../../../../kit/cardScreens';
import { oldPage } from '../../../../kit/oldPage';
import { screen } from '../../../../kit/view';

/** The page with all earlier seasons. */
export default screen(
  'card_history_view',
  { assets: { prefabs: prefabsOf('remote/-card/history/prefab', ['group_cell']) } },
  oldPage('往季卡册'),
);

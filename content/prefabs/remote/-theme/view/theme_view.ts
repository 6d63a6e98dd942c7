// The window in which the player chooses the theme of the board, and the characters who can be customers.
import { asset, type NodeDraft, node } from '#engine/prefab/builder';
import { tabs } from '../../../kit/choices';
import { hollow } from '../../../kit/panels';
import { PAGE_SIZE } from '../../../kit/themes';
import { dialog } from '../../../kit/view';

const HEIGHT = 1140;
const page = (name: string) => asset('prefab', `remote/-theme/view/${name}`);

/** `shown` is an example page for the selected tab. In the game, code adds the page. */
export const themeView = (...shown: readonly NodeDraft[]): NodeDraft =>
  dialog(
    'theme_view',
    {
      title: '换换样子',
      width: 702,
      height: HEIGHT,
      assets: { prefabs: [page('theme_board_view'), page('theme_npc_view')] },
    },
    [
      tabs('select_group', ['小摊', '朋友'], { width: 210, at: [0, HEIGHT / 2 - 104] }),
      hollow('ground', { size: [662, 838], at: [0, 8] }),
      node('child', { size: PAGE_SIZE, at: [0, -62] }, [], shown),
    ],
  );

export default themeView();

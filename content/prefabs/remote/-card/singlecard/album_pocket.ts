import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { mainIcon } from '../../../kit/main';
import { picture } from '../../../kit/picture';

/** New cards move into this album at the lower edge of the screen while the tab bar is hidden. */
export default node(
  'album_pocket',
  { size: [150, 150] },
  [part(Opacity)],
  [
    picture('light', 'glow', { size: [290, 290] }, { tint: color.gold3 }),
    picture('ground', 'disc', { size: [150, 150] }, { tint: color.white }),
    mainIcon('icon', 118, 'icon_card', { at: [0, 2] }),
  ],
);

// Figures of the firefly event, by asset path.
import { lanternWith } from '#content/art/fireflies';
import { drawing, sticker } from '#content/art/pictures';
import {
  callingLantern,
  floating,
  goneInLight,
  lanternOfOrders,
  meetingLight,
  swingingLantern,
  treasure,
} from './recipes/fireflies.mjs';
import { calling } from './recipes/savings.mjs';

const presents = drawing(
  'firefly-gift',
  [-52, -52, 104, 104],
  lanternWith('ours', 'full', -12, -50, 0.86) + sticker('1f381', 24, 22, 54),
);

export const fireflyFigures = {
  'remote/-firefly/board/spine/flash': goneInLight,
  'remote/-firefly/common/spine/firefly': () => floating('ours'),
  'remote/-firefly/common/spine/rival': () => floating('theirs'),
  'remote/-firefly/common/spine/lantern_ours': () => swingingLantern('ours'),
  'remote/-firefly/common/spine/lantern_theirs': () => swingingLantern('theirs'),
  'remote/-firefly/common/spine/treasure': () => treasure(),
  'remote/-firefly/common/spine/treasure_king': () => treasure({ king: true }),
  'remote/-firefly/entrance/spine/lantern': lanternOfOrders,
  'remote/-firefly/entrance/spine/light': meetingLight,
  'remote/-firefly/spine-2/EventIcon': () => callingLantern('YellowWin'),
  'remote/-activity/entrybuttons-j/spine/FireflyGiftIcon': () => calling('idle', presents, 'sway'),
};

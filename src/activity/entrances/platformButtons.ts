/*
 * Registers four entrances whose visibility and click both go to the current platform. One factory
 * builds each from two callbacks, a test for the offer and the action itself; registration runs as
 * the module loads.
 */
import { packNumber } from '#config/packNumber';
import { ClientButtonType } from '#framework/constants/GameEnum';
import type { PlatformBase } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { playerLevel } from '../playerLevel';
import { type Entrance, registerEntrance } from './Entrance';

/** Creates an entrance for something that the platform offers, such as a desktop icon, daily sharing or reminders. */
const createPlatformEntrance = (
  isOffered: (own: PlatformBase) => boolean,
  open: (own: PlatformBase) => void,
): Entrance => ({
  canShow() {
    const { platform } = PlatformManager.instance;
    // The undefined check comes first because `isOffered` needs a platform. The level must exceed
    // the number: were it 3, level 3 would still hide the entrance and level 4 show it.
    return platform !== undefined && isOffered(platform) && playerLevel() > packNumber('afterFirstSteps');
  },
  onClick() {
    // Read anew at each click, not kept from `canShow`; without a platform the click does nothing.
    const { platform } = PlatformManager.instance;
    if (platform) open(platform);
  },
});

const addDesktop = createPlatformEntrance(
  (own) => own.checkCanAddShortcut(),
  (own) => own.addDesktop(),
);
const addSigns = createPlatformEntrance(
  (own) => own.enableAddSigns(),
  (own) => own.addToSigns(),
);
const dailyShare = createPlatformEntrance(
  (own) => own.enableDailyShare(),
  (own) => own.dailyShare(),
);
const subscribe = createPlatformEntrance(
  (own) => own.otherEnableSubscribe(),
  (own) => own.addToSubscribtion(),
);

registerEntrance(ClientButtonType.ADD_DESKTOP, addDesktop);
registerEntrance(ClientButtonType.ADD_SIGNS, addSigns);
registerEntrance(ClientButtonType.DAILY_SHARE, dailyShare);
registerEntrance(ClientButtonType.SUBSCRIBE, subscribe);

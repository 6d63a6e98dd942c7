import { packNumber } from '#config/packNumber';
import { ClientButtonType } from '#framework/GameEnum';
import type { PlatformBase } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { playerLevel } from '../playerLevel';
import { type Entrance, registerEntrance } from './Entrance';

/** Creates an entrance for something that the platform offers, such as a desktop icon, daily sharing or reminders. */
const offered = (isOffered: (own: PlatformBase) => boolean, open: (own: PlatformBase) => void): Entrance => ({
  canShow() {
    const { platform } = PlatformManager.instance;
    return platform !== undefined && isOffered(platform) && playerLevel() > packNumber('afterFirstSteps');
  },
  onClick() {
    const { platform } = PlatformManager.instance;
    if (platform) open(platform);
  },
});

const addDesktop = offered(
  (own) => own.checkCanAddShortcut(),
  (own) => own.addDesktop(),
);
const addSigns = offered(
  (own) => own.enableAddSigns(),
  (own) => own.addToSigns(),
);
const dailyShare = offered(
  (own) => own.enableDailyShare(),
  (own) => own.dailyShare(),
);
const subscribe = offered(
  (own) => own.otherEnableSubscribe(),
  (own) => own.addToSubscribtion(),
);

registerEntrance(ClientButtonType.ADD_DESKTOP, addDesktop);
registerEntrance(ClientButtonType.ADD_SIGNS, addSigns);
registerEntrance(ClientButtonType.DAILY_SHARE, dailyShare);
registerEntrance(ClientButtonType.SUBSCRIBE, subscribe);

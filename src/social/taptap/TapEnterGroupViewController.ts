import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { TapEnterGroupView } from './TapEnterGroupView';

/** Opens the invitation to the players' group chat when the player taps its entrance. */
@registerClass('TapEnterGroupViewController')
export class TapEnterGroupViewController extends BaseViewController<TapEnterGroupView> {
  buttonCanShow(): boolean {
    const daily = Entry.getController('TapEnterGroupDailyShowViewController');
    return (daily?.isLevelSatify && daily.isTapChannel) ?? false;
  }
}

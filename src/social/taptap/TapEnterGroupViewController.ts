import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { TapEnterGroupView } from './TapEnterGroupView';

/** The same invitation, whenever the player wants it. */
@registerClass('TapEnterGroupViewController')
export class TapEnterGroupViewController extends BaseViewController<TapEnterGroupView> {
  buttonCanShow(): boolean {
    const daily = Entry.getController('TapEnterGroupDailyShowViewController');
    return (daily?.isLevelSatify && daily.isTapChannel) ?? false;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    TapEnterGroupViewController: TapEnterGroupViewController;
  }
}

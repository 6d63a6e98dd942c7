import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { LevelInfoView } from './LevelInfoView';

@registerClass('LevelInfoViewController')
export class LevelInfoViewController extends BaseViewController<LevelInfoView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    LevelInfoViewController: LevelInfoViewController;
  }
}

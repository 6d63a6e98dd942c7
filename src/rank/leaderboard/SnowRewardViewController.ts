import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

@registerClass('SnowRewardViewController')
export class SnowRewardViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    SnowRewardViewController: SnowRewardViewController;
  }
}

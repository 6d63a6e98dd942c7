import { askBeforeOrder } from '#activity/kit/askBeforeOrder';
import { BaseController } from '#framework/BaseController';
import { controller } from '#framework/decorators';

/** Asks before an order takes the thing with the naughty balloon, which may run away then. */
@controller('BalloonTaskCompletePromptViewController')
export class BalloonQuestion extends BaseController {
  showPrompt(): Promise<void> {
    return askBeforeOrder('这件东西上系着调皮气球，现在交出去，它可能会溜走。', '交出去');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    BalloonTaskCompletePromptViewController: BalloonQuestion;
  }
}

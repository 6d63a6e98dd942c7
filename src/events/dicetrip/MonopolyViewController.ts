import { EventPageController } from '#activity/kit/EventPageController';
import { guideManager } from '#common/guides';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { TipsManager } from '#framework/views/TipsManager';
import { EnActivityType } from '#schema/pb';
import type { ChristmasController } from './ChristmasController';
import type { MonopolyView } from './MonopolyView';

/** Opens the board of the player's match: while one plays, and after that as long as a gift waits there. */
@viewController('MonopolyViewController')
export class MonopolyViewController extends EventPageController<MonopolyView> {
  protected override readonly until = () => this.rules?.owesGift ?? false;
  protected override readonly curtain = EnActivityType.ACTIVITY_TYPE_CHRISTMAS;
  protected override readonly music = AudioPath.CHRIS_BACKGROUND;

  /** The die that was thrown last; it stands out. */
  chosenDie: 'normal' | 'lucky' = 'normal';

  protected get rules(): ChristmasController | undefined {
    return Entry.getController('ChristmasController');
  }

  /** Who plays and on which map only the server knows. */
  protected override async checkReady(): Promise<boolean> {
    const { rules } = this;
    const owedGift = rules?.owesGift;
    const isReady = (await rules?.trip.loadMatch()) ?? false;
    const isPaid = owedGift && !rules?.owesGift;
    if (!isReady) TipsManager.instance?.show(isPaid ? 'receive_done' : 'UI_internet_error');
    return isReady;
  }

  /** `checkReady` knows the room; whoever only brings the code has none. */
  protected override async prepare(): Promise<void> {
    const { trip } = this.rules ?? {};
    if (trip?.settings) await trip.open();
  }

  override viewDidAppear(): void {
    super.viewDidAppear();
    guideManager()?.checkGuideAndExecute('ChristmasMonopolyChecker');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    MonopolyViewController: MonopolyViewController;
  }
}

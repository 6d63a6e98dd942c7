import { EventPageController } from '#activity/kit/pages/EventPageController';
import { guideManager } from '#common/guides';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { TipsManager } from '#framework/views/TipsManager';
import { EnActivityType } from '#schema/pb';
import type { ChristmasController } from './ChristmasController';
import type { MonopolyView } from './MonopolyView';

/** Opens the board of the player's match. After the end of play, it still opens while there is a reward to claim. */
@viewController('MonopolyViewController')
export class MonopolyViewController extends EventPageController<MonopolyView> {
  protected override readonly until = () => this.rules?.hasUnclaimedGift ?? false;
  protected override readonly curtain = EnActivityType.ACTIVITY_TYPE_CHRISTMAS;
  protected override readonly music = AudioPath.CHRIS_BACKGROUND;

  /** The die that is highlighted on the page. */
  chosenDie: 'normal' | 'lucky' = 'normal';

  protected get rules(): ChristmasController | undefined {
    return Entry.getController('ChristmasController');
  }

  /** Loads the settings and the players of the match from the server. */
  protected override async checkReady(): Promise<boolean> {
    const { rules } = this;
    const hadUnclaimedGift = rules?.hasUnclaimedGift;
    const isReady = (await rules?.trip.loadMatch()) ?? false;
    const wasGranted = hadUnclaimedGift && !rules?.hasUnclaimedGift;
    if (!isReady) TipsManager.instance?.show(wasGranted ? 'receive_done' : 'UI_internet_error');
    return isReady;
  }

  /** Creates the board of the match, if its settings are loaded. */
  protected override async prepare(): Promise<void> {
    const { trip } = this.rules ?? {};
    if (trip?.settings) await trip.open();
  }

  override viewDidAppear(): void {
    super.viewDidAppear();
    guideManager()?.checkGuideAndExecute('ChristmasMonopolyChecker');
  }
}

import { EventCell } from '#activity/kit/widgets/EventCell';
import { isInBoard, isMasked } from '#activity/playerLocation';
import { giveWithGuide, guideManager, startGuide } from '#common/guides';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { BANGERS_PER_WHIP } from './whip';
import type { EarnedBanger, YearsEveController } from './YearsEveController';

const HEAD_COUNT = 4;

/**
 * Opens the page with the firecrackers. Shows a message instead if the player has no firecrackers and has never started
 * the event's tutorial.
 */
export function openWhip(onCloseCall?: () => void): void {
  const { banger = 0 } = Entry.getController('YearsEveController')?.activityData ?? {};
  const isFirst = guideManager()?.hasBegun('YearsEveCreateChecker') === false;
  if (isFirst && banger <= 0) TipsManager.instance?.show('no_enough_banger');
  else Entry.getController('BangerWhipViewController')?.showView({ onCloseCall });
}

/** Cell of the zodiac event in the order bar. It shows the number of firecrackers that are not on the chain. */
@registerClass('YearsEveEntrance')
export class YearsEveEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-yearseve/entrance/years_eve_entrance';

  protected get rules(): YearsEveController | undefined {
    return Entry.getController('YearsEveController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_BRANGER, (news) => {
      if (news?.showAnimation && isInBoard()) void this.animateBanger(news);
      else this.refresh();
    });
    const friend = this.getNodeWithName('npc');
    if (!friend) return;
    const swing = { easing: 'sineInOut' } as const;
    tween(friend)
      .to(1, { angle: 2 }, swing)
      .to(2, { angle: -2 }, swing)
      .to(1, { angle: 0 }, swing)
      .repeatForever()
      .start();
  }

  protected openPage(): void {
    openWhip(() => this.isValid() && this.changeFriend());
  }

  protected refresh(): void {
    this.setText('value', this.rules?.activityData?.left ?? 0);
  }

  /** Updates the number in the cell, and chooses the character in it at random. */
  private changeFriend(): void {
    this.refresh();
    this.getComponentWithName('head', Sprite)?.setFrameByName(`head${Math.ceil(Math.random() * HEAD_COUNT) || 1}`);
  }

  /**
   * Animates a new firecracker to the cell, then starts the tutorial if it is due. The tutorial gives the player enough
   * firecrackers for a full chain.
   */
  private async animateBanger({ worldPoint }: EarnedBanger): Promise<void> {
    await this.animateArrival('add_marroon', worldPoint);
    if (!this.isValid() || isMasked()) return;
    // If the player has left the board, the tutorial starts with the next firecracker.
    if (isInBoard() && startGuide('checkYearsEveCreate'))
      giveWithGuide(() => this.rules?.giveBangers(BANGERS_PER_WHIP - 1));
    this.refresh();
  }
}

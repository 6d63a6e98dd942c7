/*
 * Tints the backgrounds and supplies the title from the config of the current cup, then adds a
 * reminder to the news of the base view. The config is looked up again on each use, so without a
 * current cup the colors stay as they are and the title is undefined.
 */
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { PassReward } from '#pass/PassReward';
import type {} from '#pass/remind/PassCardRemindViewController';
import { BasePassCardView } from '#pass/screen/BasePassCardView';
import { SDKManager } from '#platform/SDKManager';

/**
 * The pass of the current cup, in the cup's color. When all levels are complete, it offers the paid rewards that the
 * player has not bought.
 */
export abstract class CupPassView extends BasePassCardView {
  override onInit(): void {
    super.onInit();
    // `passColor` is parsed as hexadecimal digits, so 'ff8000' becomes 0xff8000, red 255, green
    // 128 and blue 0.
    for (const name of ['rise', 'haze'] as const) {
      const ground = this.getComponentWithName(name, Sprite);
      if (ground && this.cup) ground.color = Number.parseInt(this.cup.passColor, 16);
    }
  }

  protected override get title(): string | undefined {
    return this.cup && i18nManager.getLabel(this.cup.name);
  }

  protected override async showNews(): Promise<void> {
    await super.showNews();
    const { rules } = this;
    // The page may have been closed during the news of the base view, so its state is checked only
    // after that wait.
    if (!this.isActive() || !SDKManager.Pay.hasPay) return;
    if (!rules.getFinishAll() || rules.unboughtTracks === PassReward.None) return;
    const { activityType: activity, trackCupId: cupId } = rules;
    Entry.getController('PassCardRemindViewController')?.showView({ activity, cupId });
  }

  private get cup() {
    return PlayerManager.instance?.userData.cupData?.currentCupData?.config;
  }
}

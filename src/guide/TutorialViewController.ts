import type { SpineData } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { blockInput } from '#framework/views/blockInput';
import type { TutorialParams } from './TutorialParams';
import type { TutorialView } from './TutorialView';

/**
 * Skeletons of the characters that speak in tutorial steps, by the column "npc" of the table "guides". The default
 * character is part of the overlay's prefab.
 */
const SPEAKERS: Readonly<Record<number, string>> = {
  2: 'NPC2',
  3: 'NPC3',
  4: 'NPC4',
  5: 'NPC5',
  7: 'NPC7',
  8: 'NPC8',
  9: 'NPC9',
  10: 'NPC10',
};

/** Longest time that a step waits for its character. Touches are blocked during this time. */
const SPEAKER_TIMEOUT_SECONDS = 3;

/** Controller of the overlay, which covers the whole game and shows one tutorial step. */
@registerClass('TutorialViewController')
export class TutorialViewController extends BaseViewController<TutorialView> {
  private readonly speakers = new Map<string, SpineData>();
  private latestParams: TutorialParams | undefined;

  override showView(params: TutorialParams, callback?: (controller: this) => void): void {
    this.latestParams = params;
    // The tutorial can end while the character is loading.
    const open = () => {
      if (this.latestParams === params) super.showView(params, callback);
      else callback?.(this);
    };
    const name = SPEAKERS[params.npcSpine];
    if (name && !this.speakers.has(name)) {
      void blockInput(
        () => waitAtMost(SPEAKER_TIMEOUT_SECONDS, `The character "${name}" of a tutorial step`, this.load(name)),
        true,
      ).finally(open);
    } else open();
  }

  override hideView(callback?: () => void): void {
    this.latestParams = undefined;
    super.hideView(callback);
  }

  getNpcSpineData(type: number): SpineData | undefined {
    return this.speakers.get(SPEAKERS[type] ?? '');
  }

  /** Fades out the content. The overlay stays open and still gets the touches. */
  clearView(): Promise<unknown> {
    return this.view?.playDisappearAnimation() ?? Promise.resolve();
  }

  /** Lets touches also reach the game below the overlay. */
  letTouchesThrough(): void {
    this.view?.letTouchesThrough();
  }

  cleanView(): void {
    this.invokeViewMethod('clean');
  }

  disableBlockEvent(): void {
    this.view?.disableBlockEvent();
  }

  /** Loads the skeleton of a character. An error is only logged. */
  private async load(name: string): Promise<void> {
    try {
      const data = await Entry.getManager(AssetsManager)?.loadSpineAsync(`remote/tasknpcspine-j/${name}`);
      if (data) this.speakers.set(name, data);
    } catch (error) {
      Logger.error(`The character "${name}" of a tutorial step could not be loaded.`, error);
    }
  }
}

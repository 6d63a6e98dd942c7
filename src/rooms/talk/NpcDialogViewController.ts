import { TalkModel } from '#config/generated/models';
import type { SpineData } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { AsyncQueue } from '#framework/async/AsyncQueue';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { NpcDialogView } from './NpcDialogView';

export enum NpcDialogLocation {
  /** The text is shown without a speaker. */
  NONE = 0,
  LEFT = 1,
  RIGHT = 2,
}

export interface DialogLine {
  readonly location: NpcDialogLocation;
  readonly npcName: string;
  readonly dialogKey: string;
}

export interface Dialog {
  readonly lines: readonly DialogLine[];
  /** True if the next line follows without a tap. */
  readonly auto: boolean;
}

/** Shows talks, one at a time. */
@viewController('NpcDialogViewController')
export class NpcDialogViewController extends BaseViewController<NpcDialogView> {
  private readonly npcSpineDataMap = new Map<string, SpineData>();
  private readonly talks = new AsyncQueue('A talk');
  private onEnded: ((hasOpened: boolean) => void) | undefined;

  /**
   * Shows a talk when all earlier ones have ended, then calls `done`. If the talk does not exist, only calls `done`.
   * `hasOpened` is false if the window could not open.
   */
  showDialog(talkId: string, auto = false, done?: (hasOpened: boolean) => void): void {
    if (!talkId || !TalkModel.getModelById(talkId)) {
      Logger.debug(`Show dialog fail: talkId ${talkId} not found.`);
      done?.(true);
      return;
    }
    const dialog = { lines: this.getDialogDatas(talkId), auto };
    void this.talks.enqueue(() => this.run(dialog)).then((hasOpened) => done?.(hasOpened ?? false));
  }

  showDialogPromise(talkId: string, auto = false): Promise<boolean> {
    return new Promise((done) => this.showDialog(talkId, auto, done));
  }

  showAutoDialogPromise(talkId: string): Promise<boolean> {
    return this.showDialogPromise(talkId, true);
  }

  /** Returns the lines of a talk. Leaves out lines that are incomplete in the table. */
  getDialogDatas(talkId: string): DialogLine[] {
    const row = TalkModel.getModelById(talkId);
    return (row?.npcposition ?? []).flatMap((location, i) => {
      const npcName = row?.npctype[i];
      const dialogKey = row?.dialogueGroup[i];
      return npcName === undefined || dialogKey === undefined ? [] : [{ location, npcName, dialogKey }];
    });
  }

  /** Loads the skeleton of a character and keeps it for later talks. If this fails, the next call tries again. */
  async loadNpcSpine(name: string): Promise<SpineData | undefined> {
    if (!name) return undefined;
    const known = this.npcSpineDataMap.get(name);
    if (known) return known;
    const path = Entry.getController('ThemeController')?.npcPathWithName(name);
    const data = path && (await Entry.getManager(AssetsManager)?.loadSpineAsync(path));
    if (!data) return undefined;
    this.npcSpineDataMap.set(name, data);
    return data;
  }

  override viewDidDisappear(): void {
    this.finish();
  }

  override destroyView(): void {
    super.destroyView();
    this.finish();
  }

  private run(dialog: Dialog): Promise<boolean> {
    return new Promise((ended) => {
      this.onEnded = ended;
      this.showView(dialog, () => {
        if (!this.view?.isActive()) this.finish(false);
      });
    });
  }

  private finish(hasOpened = true): void {
    const { onEnded } = this;
    this.onEnded = undefined;
    onEnded?.(hasOpened);
  }
}

import { TalkModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { EntrustDialogView } from './EntrustDialogView';

export interface TalkLine {
  readonly location: number;
  /** Name of the character who says the line. "" if there is none. */
  readonly npcName: string;
  readonly dialogKey: string;
}

interface Talk {
  readonly datas: readonly TalkLine[];
  readonly onNotOpened?: (() => void) | undefined;
}

/** Shows the talks and letters of commissions. */
@viewController('EntrustDialogViewController')
export class EntrustDialogViewController extends BaseViewController<EntrustDialogView> {
  getDialogDatas(talkId: string): readonly TalkLine[] {
    const row = TalkModel.getModelById(talkId);
    return (row?.npcposition ?? []).map((location, i) => ({
      location,
      npcName: row?.npctype[i] ?? '',
      dialogKey: row?.dialogueGroup[i] ?? '',
    }));
  }

  showDialog(talkId: string, done?: () => void): void {
    void this.showDialogPromise(talkId).then(done);
  }

  /**
   * Shows the talk if it exists, and waits until its window is closed. `onNotOpened` is called if the window was
   * requested but did not open.
   */
  async showDialogPromise(talkId: string, onNotOpened?: () => void): Promise<void> {
    const datas = this.getDialogDatas(talkId);
    if (datas.length) await showAndWait(this, { datas, onNotOpened } satisfies Talk);
    else Logger.debug(`Show dialog fail: talkId ${talkId} not found.`);
  }

  override viewDidNotAppear({ onNotOpened }: Talk): void {
    onNotOpened?.();
  }
}

declare module '#framework/classes/Controllers' {
  interface Controllers {
    EntrustDialogViewController: EntrustDialogViewController;
  }
}

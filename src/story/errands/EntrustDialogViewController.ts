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
  readonly onNotOpened: () => void;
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
    void this.showDialogPromise(talkId).then(() => done?.());
  }

  /** Shows the talk if it exists, and waits until its window is closed. Resolves to false if the window did not open. */
  async showDialogPromise(talkId: string): Promise<boolean> {
    const datas = this.getDialogDatas(talkId);
    if (!datas.length) {
      Logger.debug(`Show dialog fail: talkId ${talkId} not found.`);
      return true;
    }
    let hasOpened = true;
    const onNotOpened = () => {
      hasOpened = false;
    };
    await showAndWait(this, { datas, onNotOpened } satisfies Talk);
    return hasOpened;
  }

  override viewDidNotAppear({ onNotOpened }: Talk): void {
    onNotOpened();
  }
}

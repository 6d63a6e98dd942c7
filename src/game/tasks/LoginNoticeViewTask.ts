import { Task } from '#framework/async/Task';
import { StartRefusal } from '#framework/boot/StartRefusal';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';

/**
 * Shows the server's announcement to players who log in, if there is one. After some announcements, the game does not
 * start.
 */
@registerClass('LoginNoticeViewTask')
export class LoginNoticeViewTask extends Task {
  protected async onExecute(): Promise<void> {
    try {
      await Entry.getController('LoginNoticeViewController')?.tryShowLoginNoticeView();
      this.onExecuteComplete(true);
    } catch (error) {
      this.onExecuteComplete(false, new StartRefusal('UI_start_closed', error));
    }
  }
}

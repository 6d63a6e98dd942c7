/*
 * Asks the server for config tables, applies them if they arrive in time and then lets the game
 * continue whatever the outcome.
 */
import { ClientConfigManager } from '#config/ClientConfigManager';
import { Task } from '#framework/async/Task';
import { withTimeout } from '#framework/async/withTimeout';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { NetworkManager } from '#net/NetworkManager';
import { EnMid, NsGameConfigSchema } from '#schema/pb';

const RESPONSE_TIMEOUT_MS = 5000;

/** Replaces config tables by those that the server sends. Without a response, the current tables are kept. */
@registerClass('LoadConfigTask')
export class LoadConfigTask extends Task {
  protected async onExecute(): Promise<void> {
    try {
      const request = NetworkManager.session.POST(EnMid.MID_NC_GAME_CONFIG);
      // Limits the wait to five seconds; a late answer ends in the catch block like a failed
      // request.
      const { response } = await withTimeout(
        request.sendAsync(),
        RESPONSE_TIMEOUT_MS,
        'The server sent no tables in time.',
      );
      const part = response?.takeResponsePart(NsGameConfigSchema);
      // Both the response and its part can report failure, and only a successful part replaces
      // tables.
      if (part?.isSuccess) ClientConfigManager.override(part.content);
      else if (!response?.isSuccess) Logger.info('Load config failed.');
    } catch (error) {
      Logger.info('Load config failed.', error);
    }
    // Stands after the catch block, so a failure also completes the task with true.
    this.onExecuteComplete(true);
  }
}

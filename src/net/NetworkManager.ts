/*
 * Gives the program one shared network session and sets up what surrounds it: the hooks for
 * replies and the redactor of the log. The session is replaced as a whole when the base URL is
 * set, and the redactor is set as soon as this module is loaded.
 */
import { Logger } from '#framework/host/Logger';
import { redactorFor } from '#framework/host/redaction';
import { CREDENTIAL_FIELDS } from './credentials';
import { GameUpdateInterpolator } from './hooks/GameUpdateInterpolator';
import { GameVersionInterpolator } from './hooks/GameVersionInterpolator';
import { InvalidSignInterpolator } from './hooks/InvalidSignInterpolator';
import { ServerClosedInterpolator } from './hooks/ServerClosedInterpolator';
import { SyncTimestampInterpolator } from './hooks/SyncTimestampInterpolator';
import { UserDataUpdateInterpolator } from './hooks/UserDataUpdateInterpolator';
import { UserDataVerifyInterpolator } from './hooks/UserDataVerifyInterpolator';
import { NetworkConfiguration } from './NetworkConfiguration';
import { NetworkRequest } from './NetworkRequest';
import { NetworkSession } from './NetworkSession';

/** Holds the current `NetworkSession`. */
export class NetworkManager {
  /**
   * Has an empty base URL, so `isBaseURLValid` is false until `setupDefaultBaseURL` runs.
   */
  private static current = new NetworkSession(new NetworkConfiguration(''));

  static get session(): NetworkSession {
    return NetworkManager.current;
  }

  static setupDefaultBaseURL(url: string): void {
    // Code that has kept the earlier session continues with the old URL, so read `session` again
    // after this call.
    NetworkManager.current = new NetworkSession(new NetworkConfiguration(url));
    Logger.debug(`Set default base url: ${url}`);
  }

  /** Registers the hooks that read the responses of the server. They run in the order of this list. */
  static registerInterpolators(): void {
    for (const hook of [
      ServerClosedInterpolator,
      GameUpdateInterpolator,
      GameVersionInterpolator,
      SyncTimestampInterpolator,
      UserDataVerifyInterpolator,
      InvalidSignInterpolator,
      UserDataUpdateInterpolator,
    ]) {
      // A class that is already registered is skipped, so a second call does not make hooks run
      // twice.
      NetworkRequest.registerInterpolator(hook);
    }
  }
}

Logger.redactor = redactorFor(CREDENTIAL_FIELDS);

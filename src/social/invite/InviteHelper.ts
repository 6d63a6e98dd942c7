import { PlayerManager } from '#data/PlayerManager';
import { sharerQuery } from '#platform/shareLink';

/** Adds the player's id to shared links. A new player who opens such a link counts as invited. */
export class InviteHelper {
  static get InviteQueryData(): string {
    return `inviteUid=${PlayerManager.instance?.userData.userId ?? ''}`;
  }
}

sharerQuery.attach('InviteHelper', () => InviteHelper.InviteQueryData);

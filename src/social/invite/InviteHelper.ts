import { PlayerManager } from '#data/PlayerManager';
import { sharerQuery } from '#platform/shareLink';

/** What a link says of whoever shares it: a newcomer who opens it counts as that player's guest. */
export class InviteHelper {
  static get InviteQueryData(): string {
    return `inviteUid=${PlayerManager.instance?.userData.userId ?? ''}`;
  }
}

sharerQuery.attach('InviteHelper', () => InviteHelper.InviteQueryData);

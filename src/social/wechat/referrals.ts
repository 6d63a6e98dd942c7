/*
 * Turns the data with which the game was opened into a routed action and runs it if the sending
 * app is the configured one. The handlers are registered when the module loads. Both actions can
 * report the player's origin to the server through report, and the one for new players then also
 * fetches the welcome mail.
 */
import { Entry } from '#framework/Entry';
import { Router } from '#framework/hooks/Router';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { requestGrant } from '#net/askServer';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { channelSettings } from '#platform/channelSettings';
import { make } from '#schema/codec';
import { NcDiversionMessageSchema } from '#schema/pb';
import { gameOpened } from '../launch/gameOpened';

/* Handles players who come from partner apps. Each action in a link is accepted only from one app. */

/** Delay in seconds before the mails are updated, so that they contain the welcome mail. */
const MAIL_DELAY_SECONDS = 3;

interface Referral {
  readonly appId: string;
  /** Id of the player in the partner app. */
  readonly uid: string;
}

gameOpened.attach('referrals', ({ query, referrerInfo }) => {
  const { appId, extraData } = referrerInfo ?? {};
  const action = query?.action;
  // Both the app's id and an action are required. A missing uid becomes an empty string, because
  // the id is optional in the link's data.
  if (appId && action) Router.route(action, { appId, uid: String(extraData?.uid ?? '') } satisfies Referral);
});

registerAction('vorlindobind', 'otherGameAppId', ({ appId, uid }) => {
  void report({ appId, uid });
  trackEvent('vorlindo_bind', { appid: appId, uid });
});

registerAction('dramabind', 'dramaAppId', ({ appId }) => {
  // Only new players are reported and get the mail, while the event below counts each arrival.
  if (SocketLoginTask.isNew) {
    void showWelcomeMail(appId);
    trackEvent('new_from_shortvideo');
  }
  trackEvent('all_from_shortvideo');
});

function registerAction(
  route: string,
  sender: 'otherGameAppId' | 'dramaAppId',
  handle: (referral: Referral) => unknown,
): void {
  Router.registerRouteHandler(route, (data) => {
    const referral = data as Referral;
    if (referral.appId === channelSettings[sender]) handle(referral);
    else Logger.info(`The app ${referral.appId} is not allowed to use the action "${route}".`);
  });
}

async function showWelcomeMail(appId: string): Promise<void> {
  // If the report failed, there is no reason to wait for a mail.
  if (!(await report({ appId, uid: '' }))) return;
  await delayPromise(MAIL_DELAY_SECONDS);
  await Entry.getController('MailViewController')?.updateMail();
}

/**
 * Failures are logged and returned as false instead of thrown, so callers may start it without
 * awaiting it.
 */
async function report({ appId, uid }: Referral): Promise<boolean> {
  const message = make(NcDiversionMessageSchema, { diversionAppId: appId, diversionUid: uid });
  try {
    await requestGrant(message);
    return true;
  } catch (error) {
    Logger.warn("Can't tell the server from which app the player came.", error);
    return false;
  }
}

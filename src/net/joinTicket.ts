import { md5 } from '#framework/md5';

/** Seconds; the server takes no older ticket. */
export const TICKET_LIFETIME_SECONDS = 300;

/** Names an account to the matchmaker without showing its token. */
export interface JoinTicket {
  readonly uid: string;
  /** Seconds in the server's time. */
  readonly cTime: number;
  readonly nonce: string;
  readonly sign: string;
}

/** Unlike the sign of any request: whoever has seen one of those must not get a seat with it, nor the other way round. */
const signOf = (uid: string, cTime: number, nonce: string, token: string): string =>
  md5(`seat|${cTime}|${uid}|${nonce}|${token}`);

export function makeTicket(uid: string, token: string, cTime: number, nonce: string): string {
  return [uid, cTime, nonce, signOf(uid, cTime, nonce, token)].join('.');
}

/** Nothing when the text is no ticket. */
export function readTicket(text: string): JoinTicket | undefined {
  const [, uid, cTime, nonce, sign] = /^([^.]+)\.(\d+)\.([^.]+)\.([0-9a-f]{32})$/.exec(text) ?? [];
  return uid && nonce && sign ? { uid, cTime: Number(cTime), nonce, sign } : undefined;
}

export function isTicketOf(ticket: JoinTicket, token: string): boolean {
  return token !== '' && ticket.sign === signOf(ticket.uid, ticket.cTime, ticket.nonce, token);
}

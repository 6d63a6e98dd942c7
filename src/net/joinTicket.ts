import { md5 } from '#framework/utils/md5';

/** Seconds after which the server refuses a ticket. */
export const TICKET_LIFETIME_SECONDS = 300;

/** Proves to the server which account logs in, without containing its token. */
export interface JoinTicket {
  readonly uid: string;
  /** Unix time in seconds at which the ticket was created. */
  readonly cTime: number;
  readonly nonce: string;
  readonly sign: string;
}

/**
 * Returns the signature of a ticket. The signed text starts with "seat|", so that the signature of a request cannot be
 * used for a login, and the other way round.
 */
const signOf = (uid: string, cTime: number, nonce: string, token: string): string =>
  md5(`seat|${cTime}|${uid}|${nonce}|${token}`);

export function makeTicket(uid: string, token: string, cTime: number, nonce: string): string {
  return [uid, cTime, nonce, signOf(uid, cTime, nonce, token)].join('.');
}

/** Returns undefined if the text has another format. */
export function readTicket(text: string): JoinTicket | undefined {
  const [, uid, cTime, nonce, sign] = /^([^.]+)\.(\d+)\.([^.]+)\.([0-9a-f]{32})$/.exec(text) ?? [];
  return uid && nonce && sign ? { uid, cTime: Number(cTime), nonce, sign } : undefined;
}

export function isTicketOf(ticket: JoinTicket, token: string): boolean {
  return token !== '' && ticket.sign === signOf(ticket.uid, ticket.cTime, ticket.nonce, token);
}

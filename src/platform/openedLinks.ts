import { PrefUtils } from '#framework/host/PrefUtils';
import { storedAccount } from '#net/StoredAccount';

type Query = Readonly<Record<string, string>>;

/** A link with which the player has opened the game or returned to it. */
export interface OpenedLink {
  /** Id of the player who has opened it. Empty if nobody has logged in on this device yet. */
  readonly uid: string;
  /** Parameters that the game has not handled yet. */
  readonly query: Query;
  /** True if the player knows that the gift in this link can only be claimed later. */
  readonly isPostponed?: boolean;
}

const KEY = 'opened_links';
/** Maximum number of stored links. The oldest ones are dropped. */
const MAX_LINKS = 20;
/** Parameters that are not needed any more when the player is logged in. */
const LOGIN_NAMES = ['inviteUid', 'ad_id', 'advertiser_id'];
/** Parameters that are stored. All others are only about the moment in which the link was opened. */
export const STORED_NAMES = [...LOGIN_NAMES, 'recordId', 'activity', 'cardId', 'point', 'act'];

/**
 * Stores links on this device until the game has handled them, because a phone can end the game at any moment. Each link
 * belongs to the player who has opened it, and other players of this device don't see it.
 *
 * Anyone can write a link, so the server must check its values.
 */
class OpenedLinks {
  /** Links that were opened before the storage was connected. undefined afterwards. */
  private early: Query[] | undefined = [];
  /**
   * Links that were opened since the start of the game and before the login, by their ids. They belong to the next player
   * who logs in.
   */
  private readonly unassigned = new Map<string, Query>();
  private player: string | undefined;

  /** Adds a link, or marks a known one as opened again. Can be called before the storage is connected. */
  add(query: Query = {}): void {
    if (this.early) {
      this.early.push(query);
      return;
    }
    const names = STORED_NAMES.filter((name) => query[name] && !(this.player && LOGIN_NAMES.includes(name)));
    if (!names.length) return;
    const link = Object.fromEntries(names.map((name) => [name, query[name] ?? '']));
    if (!this.player) this.unassigned.set(idOf(link), link);
    const others = this.all.filter((each) => idOf(each.query) !== idOf(link));
    this.store([...others, { uid: this.uid, query: link }]);
  }

  /** Stores the links that were opened until now. Call this as soon as the storage is connected. */
  connect(): void {
    const early = this.early ?? [];
    this.early = undefined;
    for (const query of early) this.add(query);
  }

  /** Call this after each login. */
  setPlayer(uid: string): void {
    this.connect();
    this.player = uid;
    // Until now, the unassigned links were stored for the last player of this device.
    const others = this.all.filter(({ query }) => !this.unassigned.has(idOf(query)));
    this.store([
      ...others.map((link) => (link.uid ? link : { ...link, uid })),
      ...[...this.unassigned.values()].map((query) => ({ uid, query })),
    ]);
    this.unassigned.clear();
    this.remove(LOGIN_NAMES);
  }

  /** Parameters of all links of this player. If several links have the same one, returns that of the last link. */
  get query(): Query {
    return Object.assign({}, ...this.own.map(({ query }) => query)) as Query;
  }

  /** Removes parameters from all links of this player, because the game has handled them. */
  remove(names: readonly string[]): void {
    const keep = ([name]: readonly [string, string]) => !names.includes(name);
    this.change(({ query }) => ({ query: Object.fromEntries(Object.entries(query).filter(keep)) }));
  }

  /** Returns the links with gifts of this kind, such as "card". The oldest comes first. */
  gifts(activity: string): readonly OpenedLink[] {
    return this.own.filter(({ query }) => query.recordId && query.activity === activity);
  }

  /** Removes the link of a gift, because the player has claimed it or can never claim it. */
  removeGift(recordId: string): void {
    this.change(({ query }) => (query.recordId === recordId ? { query: {} } : {}));
  }

  postponeGift(recordId: string): void {
    this.change(({ query }) => (query.recordId === recordId ? { isPostponed: true } : {}));
  }

  /** Id of the current player. Before the login, this is the last player of this device. */
  private get uid(): string {
    return this.player ?? storedAccount.read()?.uid ?? '';
  }

  private get own(): readonly OpenedLink[] {
    return this.all.filter(({ uid }) => uid === this.uid);
  }

  private get all(): readonly OpenedLink[] {
    this.connect();
    const { links } = PrefUtils.getObject<{ links: readonly OpenedLink[] }>(KEY);
    return Array.isArray(links) ? links : [];
  }

  private change(changesOf: (link: OpenedLink) => Partial<OpenedLink>): void {
    this.store(this.all.map((link) => (link.uid === this.uid ? { ...link, ...changesOf(link) } : link)));
  }

  private store(links: readonly OpenedLink[]): void {
    const unhandled = links.filter(({ query }) => Object.keys(query).length).slice(-MAX_LINKS);
    if (unhandled.length || this.all.length) PrefUtils.setObject(KEY, { links: unhandled });
  }
}

const idOf = (query: Query): string => query.recordId ?? JSON.stringify(query);

export const openedLinks = new OpenedLinks();

/*
 * Turns the card albums of a save into linked objects: albums consist of groups, and groups of
 * cards with a state and a count. The constructor first builds the groups and cards from the
 * tables, locked and without copies, and then fills in what the save holds. `add` and `remove`
 * change a card and write its group's text back at once. Code that changes a state or `isRewarded`
 * directly has to call `write` afterwards, or the save keeps the old text.
 */
import { CardMatchType, CardState } from '#cards/CardDefine';
import { canOpenGroup } from '#cards/records/canOpenGroup';
import { byCardId } from '#cards/records/cardRows';
import { amountAt, isRewardedText, parseGroupText, savedGroupAt, writeGroupText } from '#cards/records/groupText';
import { make } from '#schema/codec';
import { type CardMatchData, CardMatchDataSchema, type UserCardData } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import type { SaveChange } from '../save/SaveChange';

/**
 * `group` refers to the group whose `cards` contain this same object, so `write` sees changes made
 * to the card.
 */
export interface Card {
  readonly row: Row<'maincards'> | Row<'seasoncards'>;
  readonly group: Group;
  state: CardState;
  count: number;
}

export interface Group {
  readonly row: Row<'mainCardGroups'> | Row<'seasonCardGroups'>;
  readonly album: string;
  readonly isMain: boolean;
  /** Ordered as in the save. */
  readonly cards: Card[];
  /** True if the game has marked the group as rewarded. */
  isRewarded: boolean;
}

/** Reads and changes the card albums of a save. */
export class Albums {
  readonly data: UserCardData;
  /**
   * The insertion order matters: `groupsOf` keeps it, and a group's position there is passed to
   * `savedGroupAt`.
   */
  readonly groups = new Map<string, Group>();
  private readonly cards = new Map<string, Card>();

  constructor(
    private readonly change: SaveChange,
    private readonly tables: GameTables,
  ) {
    this.data = change.open('cardData');
    // Sorting must come first, because a card's position in its group is also its position in the
    // saved text.
    this.addCards([...tables.rows('maincards')].sort(byCardId), 'mainCardGroups');
    this.addCards([...tables.rows('seasoncards')].sort(byCardId), 'seasonCardGroups');
    for (const album of this.savedAlbums) this.read(album);
  }

  card(id: string): Card | undefined {
    return this.cards.get(id);
  }

  groupsOf(album: string): Group[] {
    return [...this.groups.values()].filter((group) => group.album === album);
  }

  savedAlbum(id: string): CardMatchData | undefined {
    return this.savedAlbums.find(({ matchId }) => matchId === id);
  }

  /**
   * Cards that boxes of the main album can contain: cards of open groups, and of groups from which the player has had a
   * card.
   */
  openMainCards(): Card[] {
    const { roomId, commissions } = this.readProgress();
    const progress = { roomId, hasCommission: (id: string) => commissions.includes(id) };
    const isOpen = ({ row, cards }: Group) =>
      'unlockId' in row && (cards.some(({ state }) => state !== CardState.LOCKED) || canOpenGroup(row, progress));
    return [...this.groups.values()].filter(isOpen).flatMap(({ cards }) => cards.filter(isInBoxes));
  }

  seasonCards(season: string): Card[] {
    return this.groupsOf(season).flatMap(({ cards }) => cards.filter(isInBoxes));
  }

  add(card: Card): void {
    card.count++;
    // Other states stay as they are, so a further copy does not reset a card that is past
    // `UNLOCK`.
    if (card.state === CardState.LOCKED) card.state = CardState.UNLOCK;
    this.write(card.group);
  }

  /** Removes one copy. The caller must check that the player keeps at least one. */
  remove(card: Card): void {
    card.count--;
    this.write(card.group);
  }

  /**
   * Rebuilds the album's list with one entry per known group, in the order of `groupsOf`, and
   * creates the album if the save lacks it. Saved entries keep their other fields, but entries of
   * groups that are not in the tables are dropped. Only the given group gets a new text.
   */
  write({ album, row, cards, isRewarded }: Group): void {
    const saved = this.savedAlbum(album) ?? this.newAlbum(album);
    saved.cardGroupDatas = this.groupsOf(album).map((group, index) => ({
      ...(savedGroupAt(saved.cardGroupDatas, group.row.id, index) ?? { $typeName: 'CardGroupData' }),
      groupId: group.row.id,
    }));
    const group = saved.cardGroupDatas.find(({ groupId }) => groupId === row.id);
    if (group) group.data = writeGroupText(cards, isRewarded);
  }

  /**
   * This is a new array at each call, so a new album must be pushed to one of the two lists, as
   * `newAlbum` does.
   */
  private get savedAlbums(): readonly CardMatchData[] {
    return [...this.data.mainDatas, ...this.data.matchDatas];
  }

  private newAlbum(matchId: string): CardMatchData {
    const isSeason = this.groupsOf(matchId).some(({ isMain }) => !isMain);
    const album = make(CardMatchDataSchema, { matchId });
    (isSeason ? this.data.matchDatas : this.data.mainDatas).push(album);
    return album;
  }

  private addCards(rows: readonly Card['row'][], table: 'mainCardGroups' | 'seasonCardGroups'): void {
    for (const row of rows) {
      const group = this.groups.get(row.groupId) ?? this.newGroup(this.tables.row(table, row.groupId));
      // Cards whose group is missing in the table are left out, so `card` returns undefined for
      // them.
      if (!group) continue;
      const card: Card = { row, group, state: CardState.LOCKED, count: 0 };
      group.cards.push(card);
      this.cards.set(row.id, card);
    }
  }

  private newGroup(row: Group['row'] | undefined): Group | undefined {
    if (!row) return undefined;
    const isMain = row.groupType === CardMatchType.MAIN;
    const group: Group = { row, album: row.matchId, isMain, cards: [], isRewarded: false };
    this.groups.set(row.id, group);
    return group;
  }

  private read({ matchId = '', cardGroupDatas }: CardMatchData): void {
    for (const [groupIndex, group] of this.groupsOf(matchId).entries()) {
      const text = parseGroupText(savedGroupAt(cardGroupDatas, group.row.id, groupIndex)?.data);
      group.isRewarded = isRewardedText(text);
      // Changes the card in place, because the group and the map `cards` share the object.
      for (const [index, card] of group.cards.entries()) Object.assign(card, amountAt(text, index));
    }
  }

  private readProgress(): { readonly roomId: string; readonly commissions: readonly string[] } {
    const first = this.tables.rows('lockAreas').find(({ exunlockArea }) => exunlockArea === '0')?.id ?? '';
    const { entrustDatas } = this.change.open('entrustData');
    // Without a saved room, the area whose `exunlockArea` is '0' counts as the player's room.
    return {
      roomId: this.change.open('sceneData').id || first,
      commissions: entrustDatas
        .filter(({ isAccepted, isCompleted }) => isAccepted || isCompleted)
        .flatMap(({ id }) => id ?? []),
    };
  }
}

export const isInBoxes = ({ row }: Card): boolean => row.boxId !== '';
export const isComplete = ({ cards }: Group): boolean => cards.every(({ state }) => state !== CardState.LOCKED);

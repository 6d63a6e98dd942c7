import { CardMatchType, CardState } from '#cards/CardDefine';
import { canOpenGroup } from '#cards/records/canOpenGroup';
import { byCardId } from '#cards/records/cardRows';
import { amountAt, isRewardedText, parseGroupText, savedGroupAt, writeGroupText } from '#cards/records/groupText';
import { make } from '#schema/codec';
import {
  type CardMatchData,
  CardMatchDataSchema,
  type UserCardData,
  UserCardDataSchema,
  UserEntrustDataSchema,
  UserSceneDataSchema,
} from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { Part, type SaveChange } from '../save/SaveChange';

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
  /** In the order in which they are saved. */
  readonly cards: Card[];
  isRewarded: boolean;
}

/** The cards of a save as the server reads and changes them. Every change is at once part of the `SaveChange`. */
export class Albums {
  readonly data: UserCardData;
  readonly groups = new Map<string, Group>();
  private readonly cards = new Map<string, Card>();

  constructor(
    private readonly change: SaveChange,
    private readonly tables: GameTables,
    /** One album alone, in place of those that the player fills. */
    private readonly only?: (data: UserCardData) => CardMatchData | undefined,
  ) {
    this.data = change.open(Part.Cards, UserCardDataSchema);
    this.fill([...tables.rows('maincards')].sort(byCardId), 'mainCardGroups');
    this.fill([...tables.rows('seasoncards')].sort(byCardId), 'seasonCardGroups');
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

  /** What boxes of the main line give: a group is open with its room or commission, or when a card came before. */
  openMainCards(): Card[] {
    const { roomId, commissions } = this.readProgress();
    const progress = { roomId, hasCommission: (id: string) => commissions.includes(id) };
    const isOpen = ({ row, cards }: Group) =>
      'unlockId' in row && (cards.some(({ state }) => state !== CardState.LOCKED) || canOpenGroup(row, progress));
    return [...this.groups.values()].filter(isOpen).flatMap(({ cards }) => cards.filter(comesInBoxes));
  }

  seasonCards(season: string): Card[] {
    return this.groupsOf(season).flatMap(({ cards }) => cards.filter(comesInBoxes));
  }

  add(card: Card): void {
    card.count++;
    if (card.state === CardState.LOCKED) card.state = CardState.UNLOCK;
    this.write(card.group);
  }

  /** Whoever calls leaves one copy. */
  remove(card: Card): void {
    card.count--;
    this.write(card.group);
  }

  write({ album, row, cards, isRewarded }: Group): void {
    const saved = this.savedAlbum(album) ?? this.newAlbum(album);
    saved.cardGroupDatas = this.groupsOf(album).map((group, place) => ({
      ...(savedGroupAt(saved.cardGroupDatas, group.row.id, place) ?? { $typeName: 'CardGroupData' }),
      groupId: group.row.id,
    }));
    const group = saved.cardGroupDatas.find(({ groupId }) => groupId === row.id);
    if (group) group.data = writeGroupText(cards, isRewarded);
  }

  private get savedAlbums(): readonly CardMatchData[] {
    if (this.only) return [this.only(this.data) ?? []].flat();
    return [...this.data.mainDatas, ...this.data.matchDatas];
  }

  private newAlbum(matchId: string): CardMatchData {
    const isSeason = this.groupsOf(matchId).some(({ isMain }) => !isMain);
    const album = make(CardMatchDataSchema, { matchId, hadJoin: isSeason });
    (isSeason ? this.data.matchDatas : this.data.mainDatas).push(album);
    return album;
  }

  private fill(rows: readonly Card['row'][], table: 'mainCardGroups' | 'seasonCardGroups'): void {
    for (const row of rows) {
      const group = this.groups.get(row.groupId) ?? this.newGroup(this.tables.row(table, row.groupId));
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
    for (const [place, group] of this.groupsOf(matchId).entries()) {
      const text = parseGroupText(savedGroupAt(cardGroupDatas, group.row.id, place)?.data);
      group.isRewarded = isRewardedText(text);
      for (const [index, card] of group.cards.entries()) Object.assign(card, amountAt(text, index));
    }
  }

  private readProgress(): { readonly roomId: string; readonly commissions: readonly string[] } {
    const first = this.tables.rows('lockAreas').find(({ exunlockArea }) => exunlockArea === '0')?.id ?? '';
    const { entrustDatas } = this.change.open(Part.Entrusts, UserEntrustDataSchema);
    return {
      roomId: this.change.open(Part.Scene, UserSceneDataSchema).id || first,
      commissions: entrustDatas
        .filter(({ isAccepted, isCompleted }) => isAccepted || isCompleted)
        .flatMap(({ id }) => id ?? []),
    };
  }
}

export const comesInBoxes = ({ row }: Card): boolean => row.boxId !== '';
export const isComplete = ({ cards }: Group): boolean => cards.every(({ state }) => state !== CardState.LOCKED);

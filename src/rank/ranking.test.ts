/*
 * Tests the main ranking from the requests to the visible rows, with a simulated server. Each test
 * replaces `lists` or `choice` to decide how the server responds, and `asked` collects the
 * requests for lists, so that missing and repeated ones are noticed. Most steps press a button or
 * scroll, let simulated time pass, and then compare the nodes on the page. Responses can be held
 * back as promises, which lets a test choose the order in which they arrive.
 */
import type { Message } from '@bufbuild/protobuf';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { loadTexts } from '#hosts/headless/contentFiles';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnRankType as List,
  type NcGetActivityRank,
  type NcSelectActivityRankGroup,
  type NsGetActivityRank,
  NsGetActivityRankGroupMaxSchema,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
  NsMessageSchema,
} from '#schema/pb';
import { groupsToChooseFrom } from './groupsToChooseFrom';
import { openRanking, type Reply } from './testing/openRanking';

/** Creates a page of a list with the next `count` places. The players' names consist of the list and the place. */
const createPage = (
  { rankType, pageRankId: from }: NcGetActivityRank,
  count: number,
  selfRank = 0,
): NsGetActivityRank =>
  make(NsGetActivityRankSchema, {
    rankList: Array.from({ length: count }, (_, i) => ({
      rankId: from + i + 1,
      nickName: `${List[rankType]} ${from + i + 1}`,
      value: 20_000 - from - i,
    })),
    selfRank,
    selfValue: 20_000 - selfRank,
  });

type Lists = (request: NcGetActivityRank) => Reply | Promise<Reply>;

let lists: Lists;
let choice: (request: NcSelectActivityRankGroup) => Reply;
let game: ReturnType<typeof openRanking>;
const asked: NcGetActivityRank[] = [];

// The texts must be loaded first, because some tests compare the words on the page.
beforeAll(loadTexts);
beforeEach(() => {
  asked.length = 0;
  // By default a list has five places. The next page is empty.
  lists = (request) => createPage(request, request.pageRankId ? 0 : 5);
  choice = () => make(NsMessageSchema);
  game = openRanking((request?: Message) => {
    switch (request?.$typeName) {
      case 'NcGetActivityRank':
        asked.push(request as NcGetActivityRank);
        return lists(request as NcGetActivityRank);
      case 'NcGetActivityRankGroup':
        return make(NsGetActivityRankGroupSchema, { dayRankGroup: 1, groupRankGroup: 12 });
      case 'NcGetActivityRankGroupMax':
        return make(NsGetActivityRankGroupMaxSchema, { groupMax: 25 });
      default:
        // Other messages are treated as the choice of a group.
        return choice(request as NcSelectActivityRankGroup);
    }
  });
});
afterEach(() => vi.restoreAllMocks());

const rules = () => Entry.getController('MainRankViewController');
const view = () => rules()?.getView();
const node = (name: string) => view()?.node?.find(name);
const press = async (name: string) => {
  node(name)?.emit('click');
  await game.stage.seconds(0.5);
};
async function open() {
  rules()?.showView();
  await game.stage.seconds(1);
}
const rows = (): readonly Node[] => node('list')?.children ?? [];
const names = () => rows().map((row) => row.find('name')?.getComponent(Label)?.text);
const isSeen = (name: string) => node(name)?.activeInHierarchy ?? false;

test('shows ten thousand places with a dozen rows, and requests each page once', async () => {
  // Pages start after places 0, 2500, 5000 and 7500. The request after place 10,000 gets an empty
  // page, which ends the list. The player is in place 6000.
  lists = (request) => createPage(request, request.pageRankId < 10_000 ? 2500 : 0, 6000);
  await open();
  const scroll = node('scroll_view')?.getComponent(ScrollView);
  // Each jump to the end can load one more page. There are more jumps than further pages, so a
  // repeated request would appear in `asked`.
  for (let jump = 0; jump < 6; jump++) {
    await scroll?.scrollTo({ y: scroll.maxOffset.y });
    await game.stage.frames(3);
  }
  expect(asked.map(({ pageRankId }) => pageRankId)).toEqual([0, 2500, 5000, 7500, 10_000]);
  // The names are sorted as text, in which "9999" comes after "10000".
  expect(names().sort().at(-1)).toBe('RANK_TYPE_DAY 9999');
  // While the list scrolls from its end to its start, the player's own row is first at the upper edge, then at its
  // place, then at the lower edge.
  const own = () => [isSeen('rank_item_myself_up'), isSeen('rank_item_myself_down')];
  const seen = [own()];
  // The offset counts 114 for each row. After 5996 rows, place 6000 is the fourth visible one, so
  // no pinned copy is needed. After 100 rows, it is far below the lower edge.
  for (const place of [5996, 100]) {
    await scroll?.scrollTo({ y: place * 114 });
    seen.push(own());
    expect(rows().length).toBeLessThan(14);
  }
  expect(seen).toEqual([
    [true, false],
    [false, false],
    [false, true],
  ]);
  expect(names()).toContain('RANK_TYPE_DAY 104');
});

test('shows a late response neither under another tab, nor after the page was closed', async () => {
  const answers = new Map<List, () => void>();
  lists = (request) =>
    new Promise((resolve) => {
      // Stores a function that sends the response later. A new request for the same list replaces
      // the stored function.
      answers.set(request.rankType, () => resolve(createPage(request, 3)));
    });
  await open();
  await press('tab_3');
  // The response for the visible tab arrives first. The older request for the daily list is
  // answered afterwards and must not replace the rows.
  answers.get(List.RANK_TYPE_TOTAL)?.();
  await game.stage.frames(2);
  answers.get(List.RANK_TYPE_DAY)?.();
  await game.stage.frames(2);
  expect(names()[0]).toContain('RANK_TYPE_TOTAL');
  await press('tab_1');
  // The late response was still kept for its own tab, so going back needs no third request.
  expect([names()[0], asked.length]).toEqual([expect.stringContaining('RANK_TYPE_DAY'), 2]);

  rules()?.hideView();
  await game.stage.seconds(1);
  await open();
  // Must be read before the page opens again, because the next request for this list replaces the
  // entry.
  const late = answers.get(List.RANK_TYPE_DAY);
  rules()?.hideView();
  await game.stage.seconds(1);
  await open();
  late?.();
  await game.stage.frames(2);
  // The response belongs to the page that was closed, so the new page still waits for its own.
  // Each of the two later openings sent a request, which makes four.
  expect([rows().length, isSeen('loading'), asked.length]).toEqual([0, true, 4]);
});

test('removes the lists at midnight, and ignores responses to earlier requests', async () => {
  await open();
  expect(rows()).toHaveLength(5);
  let answer = (): void => {};
  lists = (request) => new Promise((resolve) => (answer = () => resolve(createPage(request, 2))));
  // Not awaited here, because the promise can end only after `answer` is called below.
  const more = rules()?.requestRankData(List.RANK_TYPE_DAY);
  await game.at(20);
  answer();
  // The response has to be processed completely, otherwise the check could pass before the list
  // was wrongly stored.
  await more;
  expect(rules()?.getRankData(List.RANK_TYPE_DAY)).toBeUndefined();
});

test('shows an error if a list cannot be loaded, with a button to request it again', async () => {
  lists = () => undefined;
  await open();
  // A failed request must not look like an empty list, so only the button is visible.
  expect([isSeen('retry_btn'), isSeen('empty'), asked.length]).toEqual([true, false, 1]);
  // An empty page is a successful response, so the second attempt replaces the button with the
  // message for an empty list.
  lists = (request) => createPage(request, 0);
  await press('retry_btn');
  expect([isSeen('retry_btn'), isSeen('empty'), asked.length]).toEqual([false, true, 2]);
});

test('shows the invitation in an empty list only if the player can still enter the list', async () => {
  lists = (request) => createPage(request, 0);
  await game.at(20);
  await open();
  const words = () => node('empty')?.getComponent(Label)?.text;
  expect(words()).toContain('你来当第一名');
  await press('change_rank');
  // The button requests the list of the day before, which nobody can enter any more. The text then
  // only states that there are no players.
  expect([asked.at(-1)?.rankDay, isSeen('empty'), words()]).toEqual([-1, true, '没有人上榜']);
});

test('saves the chosen group if the server accepts it, otherwise lets the player choose again', async () => {
  // The same array is compared before and after the choice, so the record has to be added to it in
  // place.
  const records = game.save.activityData.rankDatas;
  const groups = () => Entry.getController('MainSltGroupViewController');
  await open();
  await press('group_tab');
  await press('refresh_btn');
  const join = async () => {
    groups()?.getView()?.getNodeWithName('go_btn')?.emit('click');
    await game.stage.seconds(1);
  };
  // Covers a request without a response and one with an error code. In both cases the window stays
  // open and nothing is saved.
  for (const trouble of [undefined, EnErrorCode.CODE_INVALID_PARAM]) {
    choice = () => trouble;
    await join();
    expect([groups()?.isViewVisible, records]).toEqual([true, []]);
  }
  // Only groups 1 to 3 get the message that confirms the choice.
  choice = ({ group }) => (group > 0 && group < 4 ? make(NsGetActivityRankGroupSchema) : 1);
  await join();
  expect([groups()?.isViewVisible, isSeen('refresh_btn')]).toEqual([false, false]);
  expect(records).toMatchObject([{ activityId: '1', hasSelectedGroup: true }]);
  // The group list is requested a second time, while the daily list is not loaded again.
  expect(asked.map(({ rankType }) => rankType)).toEqual([
    List.RANK_TYPE_DAY,
    List.RANK_TYPE_GROUP,
    List.RANK_TYPE_GROUP,
  ]);
});

test("shows the player's group if it was chosen before, with a request whose response was lost", async () => {
  await open();
  await press('group_tab');
  await press('refresh_btn');
  // The server reports that the player has already joined. This must end like an accepted choice,
  // with group 12 from the response about the groups.
  choice = () => EnErrorCode.CODE_ACTIVITY_JOIN;
  const groups = Entry.getController('MainSltGroupViewController');
  groups?.getView()?.getNodeWithName('go_btn')?.emit('click');
  await game.stage.seconds(1);
  expect([groups?.isViewVisible, rules()?.hasSelectedGroup, rules()?.groupNumber]).toEqual([false, true, 12]);
});

// Each row holds the number of groups, the fixed random value and the expected offer. Up to ten
// groups are all offered, whatever the value is. The results for 25 groups fit ten sections of
// 2.5: the value 0 gives the start of each, such as 1, 3, 6, and 0.999 gives the end, such as 3,
// 5, 8.
test.each([
  [3, 0.99, [1, 2, 3]],
  [10, 0.5, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]],
  [25, 0, [1, 3, 6, 8, 11, 13, 16, 18, 21, 23]],
  [25, 0.999, [3, 5, 8, 10, 13, 15, 18, 20, 23, 25]],
])('offers up to ten of %i groups', (count, chance, groups) => {
  expect(groupsToChooseFrom(count, () => chance)).toEqual(groups);
});

test('shows "我" and user ids for missing names, no control characters, and only pictures from http URLs', async () => {
  const people = [
    { rankId: 1, userId: '10000001', nickName: '\u202eevil\n\n<b>x</b>', avatarUrl: 'javascript:alert(1)' },
    { rankId: 2, userId: '10000002', nickName: ' \n', avatarUrl: 'data:image/png;base64,AA' },
    { rankId: 3, userId: 'me' },
  ];
  // Makes the third person the player, whose missing name is shown as "我" instead of the user id.
  game.save.playerData.userId = 'me';
  lists = ({ pageRankId }) => make(NsGetActivityRankSchema, { rankList: pageRankId ? [] : people });
  await open();
  // The first name loses its direction character, and its two line breaks become one space. The
  // tags stay as plain text. The second name consists of white space, so it counts as missing.
  expect(names()).toEqual(['evil <b>x</b>', '10000002', '我']);
  expect(rows().map((row) => row.find('default_mask')?.active)).toEqual([true, true, true]);
});

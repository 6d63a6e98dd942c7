/*
 * Tests the ticket window and the screen that plays in place of a video, both on a headless stage
 * with their prefabs. The tests press buttons by emitting `CLICK` on nodes, let stage time pass,
 * and then compare the answers that came back through the callback or the promise.
 */
import { beforeEach, expect, test } from 'vitest';
import ticketWindow from '#content/prefabs/gameassets/common-5/video_res_view';
import videoScreen from '#content/prefabs/remote/-views/video/play_video_view';
import { PlayerManager } from '#data/PlayerManager';
import { CLICK } from '#engine/components/Button';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Stage } from '#hosts/headless/Stage';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import '#framework/views/ViewAnimators';
import './PlayVideoView';
import { PlayVideoViewController } from './PlayVideoViewController';
import './VideoResView';
import { VideoResViewController } from './VideoResViewController';

let stage: Stage;

const tickets = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Video);

beforeEach(() => {
  stage = new Stage();
  // The manager must be added before the tickets are set. Without an instance, the optional call
  // below would do nothing.
  stage.entry.addManager(PlayerManager);
  stage.prefab('gameassets/common-5/video_res_view', ticketWindow);
  stage.prefab('remote/-views/video/play_video_view', videoScreen);
  PlayerManager.instance?.userResData.setResourceByType(ResourceType.Video, 2);
});

// Each row holds the button, the expected answers and the tickets left of 2. Closing the window
// gives no answer at all, not `false`.
test.each([
  ['yes_btn', [true], 1],
  ['no_btn', [false], 2],
  ['close_btn', [], 2],
] as const)('uses a ticket only if the player confirms it: %s', async (button, answer, left) => {
  const answers: boolean[] = [];
  const window = stage.controller(VideoResViewController);
  window.showVideoView((used) => answers.push(used), RewardAdSpot.VideoGetPower);
  await stage.seconds(1);
  // Pressing twice shows that a quick second click neither takes another ticket nor answers again.
  for (let press = 0; press < 2; press++) window.getView()?.getNodeWithName(button)?.emit(CLICK);
  await stage.seconds(1);
  expect([answers, tickets(), window.isViewVisible]).toEqual([answer, left, false]);
});

test('counts the replacement of a video only if it was watched until its end', async () => {
  const screen = stage.controller(PlayVideoViewController);
  const answers: boolean[] = [];
  const play = () => void screen.play(() => {}).then((watched) => answers.push(watched));
  play();
  await stage.seconds(3);
  screen.getView()?.getNodeWithName('close_btn')?.emit(CLICK);
  await stage.seconds(1);
  // The same screen plays again, so an early close must not spoil the next run.
  play();
  await stage.seconds(7);
  expect(answers).toEqual([false, true]);
});

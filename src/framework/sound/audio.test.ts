/*
 * Runs the audio manager on a headless host and reads from its voices what would be heard. Each
 * test begins with a new host and manager and with the background music started. Loading is mocked
 * but stays asynchronous, so tests wait for a voice or let promises finish before they check.
 * Engine time moves with `pass`, retry pauses with the clock of the host.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AudioClip } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { HeadlessSound } from '#hosts/headless/HeadlessSound';
import { AssetsManager } from '../assets/AssetsManager';
import { Entry } from '../Entry';
import { AudioPath } from '../generated/AudioPath';
import { connectPorts } from '../host/ports';
import { TimerManager } from '../time/TimerManager';
import { AudioManager } from './AudioManager';
import { risingPitch } from './pitch';

const LENGTH = 2;
let host: HeadlessHost;
let sound: HeadlessSound;
let audio: AudioManager;

const pass = (seconds: number) => {
  for (let left = seconds; left > 0; left -= 0.05) {
    engine.step(0.05);
    // The manager is not added to `entry`, so its frame update is called here. Without it, a
    // repeated sound would count as already played in this frame and be dropped.
    audio.onUpdate();
  }
};
const heard = (path: string) => sound.voices.filter(({ clip }) => clip === path);
const play = async (path: string, rate?: number) => {
  audio.playAudio(path, 1, rate);
  await vi.waitFor(() => expect(heard(path)).not.toHaveLength(0));
  pass(0.05);
};

beforeEach(async () => {
  host = new HeadlessHost();
  sound = new HeadlessSound();
  host.sound = sound;
  engine.boot(host);
  connectPorts({ clock: host.clock, store: host.store });
  vi.spyOn(AssetsManager.prototype, 'loadAudioAsync').mockImplementation(
    async (path) => new AudioClip(path, LENGTH, path),
  );
  const entry = new Entry();
  entry.addManager(AssetsManager);
  entry.addManager(TimerManager).setupTimer();
  audio = new AudioManager();
  const node = new Node('boot');
  engine.root.addChild(node);
  audio.setupAudioSource(node);
  audio.playMusic(AudioPath.BGM);
  await vi.waitFor(() => expect(heard(AudioPath.BGM)).toHaveLength(1));
});

test('lowers the music during fanfares only', async () => {
  const [music] = heard(AudioPath.BGM);
  await play(AudioPath.SFX_COLLECTITEM1);
  pass(0.5);
  expect(music?.volume).toBe(1);
  await play(AudioPath.SFX_LEVELUP);
  pass(0.5);
  expect(music?.volume).toBe(0.5);
  expect(heard(AudioPath.SFX_LEVELUP)[0]?.volume).toBe(1);
  // A second fanfare starts before the first one has ended. The music stays low until both have ended.
  await play(AudioPath.EPISODE_DONE);
  // The second fanfare begins about 0.55 s after the first and keeps the music low until about
  // 2.55. This check falls at about 2.3, when the first alone would have ended at 2 and the music
  // would be rising.
  pass(LENGTH - 0.3);
  expect(music?.volume).toBe(0.5);
  pass(2);
  expect(music?.volume).toBe(1);
});

test('varies the pitch of frequent sounds a little, and raises that of sounds in a series', async () => {
  for (let i = 0; i < 10; i++) await play(AudioPath.SFX_BUTTONPRESS);
  const rates = heard(AudioPath.SFX_BUTTONPRESS).map(({ options }) => options.rate ?? 1);
  expect(new Set(rates).size).toBeGreaterThan(5);
  expect(Math.max(...rates.map((rate) => Math.abs(Math.log2(rate) * 1200)))).toBeLessThan(20);
  const landing = Array.from({ length: 10 }, (_, i) => risingPitch(i, 10));
  // Ten sounds share five steps in pairs, 0, 0, 1, 1 up to 4, 4, so equal neighbours are allowed.
  // The ends are 0 and 12 semitones, which are the rates 1 and 2.
  expect(landing).toEqual([...landing].sort((a, b) => a - b));
  expect([landing[0], landing[9]]).toEqual([1, 2]);
});

test('is silent during a video, even if the player leaves the app and returns', async () => {
  audio.playLoopAudio(AudioPath.SEA_BGM);
  await vi.waitFor(() => expect(heard(AudioPath.SEA_BGM)).toHaveLength(1));
  const playing = () => sound.voices.filter((voice) => voice.playing).map(({ clip }) => clip);
  const settle = () => new Promise((resolve) => setImmediate(resolve));
  audio.pauseMusic();
  audio.onAppEnterBackground();
  audio.onAppEnterForeground();
  audio.playMusic(AudioPath.HALLOWEEN_BGM);
  // Lets the load finish first. Otherwise the silence could merely mean that the music had not
  // arrived yet.
  await settle();
  expect(playing()).toEqual([]);
  audio.resumeMusic();
  await settle();
  expect(playing()).toEqual([AudioPath.SEA_BGM, AudioPath.HALLOWEEN_BGM]);
});

test('does not start a loop that was stopped while its sound was loading', async () => {
  audio.playLoopAudio(AudioPath.PACK_PIGGY_CRACK_LOOP);
  audio.stopLoopAudio(AudioPath.PACK_PIGGY_CRACK_LOOP);
  // Gives the stopped loop time to load, and its `pass` clears the sounds of this frame. The
  // loop's path is noted there although nothing played, so a second start in the same frame would
  // be ignored.
  await play(AudioPath.SFX_BASKET);
  expect(heard(AudioPath.PACK_PIGGY_CRACK_LOOP)).toHaveLength(0);
  audio.playLoopAudio(AudioPath.PACK_PIGGY_CRACK_LOOP);
  await vi.waitFor(() => expect(heard(AudioPath.PACK_PIGGY_CRACK_LOOP)).toHaveLength(1));
});

test('does not return to scheduled music after another piece was started', async () => {
  audio.isMusicOn = false;
  audio.stopMusic();
  audio.scheduleToPlayMusic(AudioPath.HALLOWEEN_BGM, 1);
  // While music is off, the timer runs on without effect. `playMusic` must then replace it, or it
  // would bring the old piece back.
  pass(2);
  audio.isMusicOn = true;
  audio.playMusic(AudioPath.COOK_BGMMMMM);
  pass(0.1);
  await vi.waitFor(() => expect(heard(AudioPath.COOK_BGMMMMM)).toHaveLength(1));
  pass(3);
  await vi.waitFor(() => expect(audio.isMusicPlaying).toBe(true));
  expect(heard(AudioPath.HALLOWEEN_BGM)).toHaveLength(0);
});

test('retries failed music with growing pauses, and plays it when it is loaded', async () => {
  const load = vi.mocked(AssetsManager.prototype.loadAudioAsync).mockClear().mockRejectedValue(new Error('no line'));
  audio.stopMusic();
  audio.scheduleToPlayMusic(AudioPath.HALLOWEEN_BGM, 1);
  const wait = async (seconds: number) => {
    for (let second = 0; second < seconds; second++) {
      pass(1);
      // A rejected load must reach its pause before the clock moves on.
      await new Promise((turn) => setImmediate(turn));
      host.clock.forward(1000);
    }
  };
  await wait(60);
  // Pauses of 1, 2, 4, 8, 16 and 30 seconds put the tries at 0, 1, 3, 7, 15 and 31 seconds,
  // counted from the first, so six fit. The music timer asks again meanwhile, but its calls share
  // the pending load.
  expect(load.mock.calls.length).toBeGreaterThan(4);
  expect(load.mock.calls.length).toBeLessThan(8);
  load.mockResolvedValue(new AudioClip('late', LENGTH, AudioPath.HALLOWEEN_BGM));
  await wait(30);
  expect(heard(AudioPath.HALLOWEEN_BGM)).toHaveLength(1);
});

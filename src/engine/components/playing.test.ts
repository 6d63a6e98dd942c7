/*
 * Checks components that act over time or on touches: skeletons, clips, buttons, toggles and
 * sounds. Listeners push words to the shared list `heard`, so its order shows the order of the
 * calls. Time moves only through `engine.step()` or `advance()`, which makes the results exact,
 * and promises are awaited after the frames that settle them. `beforeEach` boots a new host and
 * empties `heard`.
 */
import { beforeEach, expect, test } from 'vitest';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { AudioClip, SpineData } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import { component } from '../metadata';
import { Node } from '../Node';
import { TouchEvent } from '../Touches';
import { AudioSource } from './AudioSource';
import { BlockInput } from './BlockInput';
import { Button, CLICK } from './Button';
import { ClipPlayer } from './ClipPlayer';
import { Opacity } from './Opacity';
import { Skeleton } from './Skeleton';
import { Toggle } from './Toggle';

let heard: string[] = [];
let host: HeadlessHost;
/**
 * Creates a new object for each call, so skeletons do not share data. `enter` lasts 0.5 s with an
 * event at 0.3 s; `idle` lasts 0.2 s with events at 0 and 0.1 s. The expected times in the tests
 * depend on these values.
 */
const data = () =>
  new SpineData(
    'cat',
    new Map(
      (
        [
          ['enter', 0.5, [{ time: 0.3, name: 'meow' }]],
          [
            'idle',
            0.2,
            [
              { time: 0, name: 'blink' },
              { time: 0.1, name: 'tail' },
            ],
          ],
        ] as const
      ).map(([name, duration, events]) => [name, { name, duration, events }]),
    ),
    ['default'],
    undefined,
  );

function add(name = 'node'): Node {
  const node = new Node(name);
  node.size = { width: 100, height: 100 };
  engine.root.addChild(node);
  return node;
}

/**
 * Because of the default value, passing `undefined` also gives the skeleton data. A test that
 * needs a skeleton without data must clear `data` afterwards.
 */
function skeleton(shown: SpineData | undefined = data()): Skeleton {
  const cat = add('cat').addComponent(Skeleton);
  cat.data = shown;
  cat.onComplete = (animation) => heard.push(`${animation} done`);
  cat.onEvent = (event) => heard.push(event);
  return cat;
}

const finger = (x: number) => ({ id: 0, location: { x, y: 0 }, screen: { x, y: 0 } });
/**
 * With one argument, the touch ends where it started. Nodes from `add()` are 100 wide around x =
 * 0, so 0 hits them and 300 misses.
 */
const tap = (from = 0, to = from) => {
  engine.touches.start(finger(from));
  engine.touches.end(finger(to));
};

beforeEach(() => {
  host = new HeadlessHost(true);
  engine.boot(host);
  heard = [];
});

test('sends all events of a long frame in order, and uses the remaining time for the next animation', () => {
  const cat = skeleton();
  cat.setAnimation('enter');
  cat.addAnimation('idle', true);
  cat.advance(0.95);
  // `enter` uses 0.5 s of the 0.95 s. The other 0.45 s are two full loops of `idle` and 0.05 s of
  // a third, which has already sent its event at time 0.
  expect(heard).toEqual(['meow', 'enter done', 'blink', 'tail', 'idle done', 'blink', 'tail', 'idle done', 'blink']);
  expect([cat.animation, cat.poses]).toEqual(['idle', [{ animation: 'idle', time: expect.closeTo(0.05), weight: 1 }]]);
});

test('stops at the time of an event if the listener pauses the skeleton', () => {
  const cat = skeleton();
  cat.setAnimation('enter');
  cat.onEvent = () => {
    cat.paused = true;
  };
  engine.step(0.2);
  engine.step(0.2);
  engine.step(0.2);
  // The second frame would reach 0.4 s, but the pause at the event holds the time at 0.3 s. The
  // third frame changes nothing.
  expect([cat.trackTime, heard]).toEqual([0.3, []]);
  cat.paused = false;
  engine.step(0.2);
  // 0.3 + 0.2 reaches the end at 0.5 s. If the event at 0.3 s were sent again, the listener would
  // pause the skeleton again and the animation would not complete.
  expect(heard).toEqual(['enter done']);
});

test('sends each of several events at the same time, even if the listener pauses the skeleton at the first', () => {
  const events = ['land', 'sound'].map((name) => ({ time: 0.1, name }));
  const animations = new Map([['jump', { name: 'jump', duration: 0.3, events }]]);
  const cat = skeleton(new SpineData('cat', animations, ['default'], undefined));
  cat.onEvent = (event) => {
    heard.push(event);
    // Pauses at the first event and clears the pause at any other.
    cat.paused = event === 'land';
  };
  cat.setAnimation('jump');
  engine.step(0.2);
  expect([cat.paused, heard]).toEqual([true, ['land']]);
  cat.paused = false;
  engine.step(0.01);
  // The second event was still waiting at 0.1 s. It is sent when time goes on, although the time
  // has already reached it, and the first one is not repeated.
  expect([cat.trackTime, heard]).toEqual([expect.closeTo(0.11), ['land', 'sound']]);
});

test('completes a missing animation in the next frame, and plays the next one', async () => {
  const cat = skeleton();
  const end = cat.play('dance');
  cat.addAnimation('idle', true);
  engine.step(0.01);
  // The name is looked up in the frame, not in `play()`, so the listener is still told about the
  // end and the queue goes on to `idle`.
  expect([await end, heard, cat.animation]).toEqual(['missing', ['dance done', 'blink'], 'idle']);
  expect(host.logEntries.map(({ level }) => level)).toEqual(['warn']);
});

test('plays an animation that was set before the data, and completes it only once', () => {
  const cat = skeleton(undefined);
  // Needed because the default parameter of `skeleton()` has replaced the `undefined` above.
  cat.data = undefined;
  cat.setAnimation('enter');
  engine.step(0.01);
  cat.data = data();
  engine.step(0.2);
  // The frame without data does not count: the animation starts at 0 when the data arrives, so its
  // time is 0.2 and not 0.21.
  expect(cat.poses[0]).toMatchObject({ animation: 'enter', time: 0.2 });
  engine.step(0.25);
  engine.step(0.25);
  // `enter done` comes first because the frame without data already completed the animation. Later
  // it really plays, sends `meow` and passes its end at 0.5 s, but does not report the end again.
  expect(heard).toEqual(['enter done', 'meow']);
  cat.data = data();
  // New data ends what was playing, so no pose refers to an animation of the old data.
  expect([cat.animation, cat.poses]).toEqual(['', []]);
});

test('resolves play() when the animation finishes, is replaced, or the skeleton is destroyed', async () => {
  const [a, b, c] = [skeleton(), skeleton(), skeleton()];
  const ends = Promise.all([a.play('enter'), b.play('enter'), c.play('enter')]);
  b.setAnimation('idle');
  c.node.destroy();
  for (let frame = 0; frame < 3; frame++) engine.step(0.2);
  expect(await ends).toEqual(['finished', 'stopped', 'destroyed']);
  expect(heard.filter((each) => each === 'enter done')).toHaveLength(2);
  // After the destruction, the promise resolves without another frame.
  expect(await c.play('enter')).toBe('destroyed');
});

test('continues playInto() with the second animation if the node was inactive meanwhile', async () => {
  const cat = skeleton();
  const end = cat.playInto('enter', 'idle');
  engine.step(0.2);
  cat.node.active = false;
  expect(await end).toBe('stopped');
  cat.node.active = true;
  // Three frames of 0.2 s are enough for all of `enter`, whether it continues or starts again.
  for (let frame = 0; frame < 3; frame++) engine.step(0.2);
  expect(cat.animation).toBe('idle');
});

test('resolves play() on an inactive node, unless the node becomes active in the same frame', async () => {
  const [asleep, woken] = [skeleton(), skeleton()];
  const ends: string[] = [];
  for (const each of [asleep, woken]) {
    each.node.active = false;
    void each.play('enter').then((end) => ends.push(`${each === asleep ? 'asleep' : 'woken'} ${end}`));
  }
  // Whether the node is active is decided in the next frame and not in `play()`, so waking it
  // before `step()` keeps the animation.
  woken.node.active = true;
  engine.step(0.1);
  // Callbacks of `then()` run as microtasks, so the test has to give way once before `ends`
  // contains the results of the frame.
  await Promise.resolve();
  expect(ends).toEqual(['asleep stopped']);
  for (let frame = 0; frame < 3; frame++) engine.step(0.2);
  await Promise.resolve();
  expect(ends).toEqual(['asleep stopped', 'woken finished']);
});

test('blends two animations during the mix time', () => {
  const cat = skeleton();
  cat.mix = 0.2;
  cat.setAnimation('enter');
  cat.advance(0.1);
  cat.setAnimation('idle', true);
  cat.advance(0.05);
  // The old animation stays at the time where it was replaced and keeps its full weight. The new
  // one lies over it with the elapsed part of the mix time: 0.05 / 0.2 = 0.25.
  expect(cat.poses).toEqual([
    { animation: 'enter', time: 0.1, weight: 1 },
    { animation: 'idle', time: 0.05, weight: 0.25 },
  ]);
});

@component('Hook')
class Hook extends Component {
  onHalf(word: string): void {
    heard.push(word);
  }
}

test('changes properties and calls methods during a clip, and resolves each play()', async () => {
  const node = add();
  node.addComponent(Hook);
  node.addComponent(Opacity);
  const player = node.addComponent(ClipPlayer);
  // The clip covers three kinds of tracks: a property of the node, a property of a named
  // component, and a path that leads to no node and must not disturb the others.
  player.clips = [
    {
      name: 'glow',
      duration: 0.4,
      tracks: [
        {
          property: 'x',
          keys: [
            { time: 0, value: 0, easing: 'linear' },
            { time: 0.4, value: 40 },
          ],
        },
        {
          component: 'Opacity',
          property: 'opacity',
          keys: [
            { time: 0, value: 100 },
            { time: 0.2, value: 200 },
          ],
        },
        { path: 'nobody', property: 'x', keys: [] },
      ],
      events: [{ time: 0.2, method: 'onHalf', args: ['half'] }],
    },
  ];
  const first = player.play();
  engine.step(0.1);
  // With linear easing, x is 40 * 0.1 / 0.4 = 10. The opacity key has no easing, so its value
  // holds until the next key; linear easing would give 150.
  expect([node.x, node.getComponent(Opacity)?.opacity]).toEqual([10, 100]);
  const second = player.play('glow');
  for (let frame = 0; frame < 3; frame++) engine.step(0.2);
  expect([await first, await second, await player.play('nothing')]).toEqual(['stopped', 'finished', 'missing']);
  // `half` is heard once because the first run was stopped at 0.1 s, before the event at 0.2 s.
  // The last values remain after the end.
  expect([node.x, node.getComponent(Opacity)?.opacity, heard]).toEqual([40, 200, ['half']]);
});

@component('LoudButton')
class LoudButton extends Button {
  protected override whenReleased(): void {
    heard.push('own');
  }
}

test('sends a click after whenReleased() if a touch starts and ends on the button', () => {
  const around = add('around');
  around.on(TouchEvent.Start, () => heard.push('around'));
  const node = new Node();
  node.size = { width: 100, height: 100 };
  around.addChild(node);
  const button = node.addComponent(LoudButton);
  node.on(CLICK, () => heard.push('click'));
  tap();
  tap(0, 300);
  tap(300, 0);
  // Only the first tap starts and ends on the button. `around` is absent because the button does
  // not let the start of a touch go on to its parent.
  expect(heard).toEqual(['own', 'click']);
  button.interactable = false;
  tap();
  // A button that is not interactable still calls `whenReleased()`, but sends no click.
  expect(heard).toEqual(['own', 'click', 'own']);
  expect(node.getComponent(Button)).toBe(button);
});

test('changes a toggle before it sends the click, and blocks touches only while BlockInput is enabled', () => {
  const node = add();
  const toggle = node.addComponent(Toggle);
  node.on(CLICK, () => heard.push(`${toggle.checked}`));
  // The blocker is added after the toggle and lies above it, so the first tap does not reach the
  // toggle.
  const blocker = add().addComponent(BlockInput);
  tap();
  blocker.enabled = false;
  tap();
  tap();
  expect(heard).toEqual(['true', 'false']);
});

test('plays a sound only if the host allows it, and pauses it while the node is inactive', () => {
  let playing = false;
  let unlocked = false;
  // `voice` and `sound` read the local variables through getters, so the test can change or check
  // the state at any time.
  const voice = {
    volume: 1,
    get playing() {
      return playing;
    },
    pause: () => {
      playing = false;
    },
    resume: () => {
      playing = true;
    },
    stop: () => {
      playing = false;
    },
  };
  const sound = {
    get unlocked() {
      return unlocked;
    },
    play: () => {
      playing = unlocked;
      return unlocked ? voice : undefined;
    },
  };
  // `Object.assign` copies the reference to `sound`, so the getter inside it stays live when
  // `unlocked` changes later.
  engine.boot(Object.assign(new HeadlessHost(true), { sound }));
  const source = add().addComponent(AudioSource);
  source.clip = new AudioClip('bgm', 60, undefined);
  source.play();
  expect(source.playing).toBe(false);
  unlocked = true;
  source.play();
  source.node.active = false;
  expect(source.playing).toBe(false);
  source.node.active = true;
  expect(source.playing).toBe(true);
  source.node.destroy();
  // Reads the variable itself, which shows that the voice was stopped and not just forgotten by
  // the source.
  expect(playing).toBe(false);
});

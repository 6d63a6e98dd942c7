import { SpriteAtlas } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import type { Ring } from './GoddessDayArg';
import type { Spin } from './GoddessDayController';
import { RINGS, type Rings } from './Rings';
import { WheelField } from './WheelField';

/**
 * The light first makes whole rounds over the open fields, with at least this many steps in total. Then it moves on to
 * the won field. If only one field is open, there are no rounds.
 */
const MIN_STEPS = 20;
const SLOW_STEPS = 10;
const [DIM_OPACITY, DIM_SECONDS] = [110, 0.2];
const [QUICK_PAUSE, SLOWER_PAUSE, SINGLE_FIELD_PAUSE] = [0.01, 0.06, 0.3];

/** The three rings on the page, and the light that moves over their fields. */
export class Wheel {
  private readonly fields: ReadonlyMap<Ring, readonly WheelField[]>;

  constructor(
    private readonly page: BaseView,
    private readonly rings: Rings,
  ) {
    const pictures = page.getAssetWithName('wheel', SpriteAtlas);
    this.fields = new Map(
      RINGS.map((ring) => {
        const layers = page.getNodeWithName(`ring_${ring}`)?.children ?? [];
        const fields = layers[0]?.children.map((node, place) => {
          const others = layers.slice(1).flatMap(({ children }) => children[place] ?? []);
          return new WheelField(node, others, place, pictures);
        });
        return [ring, fields ?? []];
      }),
    );
  }

  show(): void {
    for (const [ring, fields] of this.fields) {
      const rows = this.rings.fieldsOf(ring);
      for (const [place, field] of fields.entries()) field.show(rows[place]);
    }
    this.showCooldowns();
  }

  showCooldowns(): void {
    for (const fields of this.fields.values())
      for (const field of fields) field.showCooldown(this.rings.cooldownOf(field.id));
  }

  fieldOf({ ring, field }: Spin): WheelField | undefined {
    return this.fields.get(ring)?.find(({ id }) => id === field.id);
  }

  /** Darkens all rings except `chosen`. Without an argument, all rings become bright. */
  dimAllBut(chosen?: Ring): void {
    for (const ring of RINGS) {
      const opacity = this.page.getNodeWithName(`ring_${ring}`)?.getComponent(Opacity);
      const isDim = chosen !== undefined && ring !== chosen;
      if (opacity)
        tween(opacity)
          .to(DIM_SECONDS, { opacity: isDim ? DIM_OPACITY : 255 })
          .start();
    }
  }

  hideLight(): void {
    for (const fields of this.fields.values()) for (const field of fields) field.light(false);
  }

  /** Moves the light over the open fields until it stops at the won field. */
  async moveLight(spin: Spin): Promise<void> {
    const won = this.fieldOf(spin);
    if (!won) return;
    const open = (this.fields.get(spin.ring) ?? []).filter((field) => field === won || spin.open.includes(field.id));
    const path = open.length > 1 ? [...wholeRounds(open), ...open.slice(0, open.indexOf(won) + 1)] : open;
    for (const [step, field] of path.entries()) {
      field.light(true);
      playSound(AudioPath.LOTO);
      if ((await tween(field.node).delay(pauseAt(step, path.length)).finished()) !== 'finished') return;
      if (step < path.length - 1) field.light(false);
    }
  }
}

function pauseAt(step: number, steps: number): number {
  if (steps === 1) return SINGLE_FIELD_PAUSE;
  const slow = step - (steps - SLOW_STEPS);
  return slow < 0 ? QUICK_PAUSE : slow * SLOWER_PAUSE;
}

function wholeRounds(fields: readonly WheelField[]): readonly WheelField[] {
  const rounds = Math.ceil(MIN_STEPS / fields.length);
  return Array.from({ length: rounds }, () => fields).flat();
}

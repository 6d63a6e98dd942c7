import { finish, loudness, mix, peak, RATE } from '../../content/sound/synth.mjs';
import { mp3 } from './mp3';
import { recipesOf } from './soundRecipes';

export interface SoundJob {
  readonly family: string;
  readonly name: string;
}

export interface RenderedSound extends SoundJob {
  readonly file: Uint8Array;
  readonly seconds: number;
  readonly peak: number;
  readonly lufs: number;
  readonly wanted: number;
}

export async function renderSound({ family, name }: SoundJob): Promise<RenderedSound> {
  const recipe = (await recipesOf(family))[name];
  if (!recipe) throw new Error(`content/sound/families/${family}.mjs has no sound ${name}.`);
  const raw = recipe.build();
  const sound = finish(raw instanceof Float32Array ? raw : mix(raw, recipe.loop), recipe);
  return {
    family,
    name,
    file: mp3(sound),
    seconds: sound.length / RATE,
    peak: peak(sound),
    lufs: loudness(sound, Boolean(recipe.loop)),
    wanted: recipe.loud,
  };
}

// This file is also started as a process, which renders one sound after another.
process.on('message', (job: SoundJob) => {
  renderSound(job).then(
    (sound) => process.send?.(sound),
    (error: unknown) => process.send?.({ ...job, error: String(error) }),
  );
});

import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { compile, Draft } from '#engine/prefab/builder';
import { space } from '#framework/style';
import { ViewOptions } from '#framework/views/ViewOptions';
import { PriceButton } from '#framework/widgets/PriceButton';

const folder = fileURLToPath(new URL('.', import.meta.url));
const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts') && !file.startsWith('kit'))
  .map((file) => file.slice(0, -3));

const modules = await Promise.all(files.map(async (file) => [file, await import(`${folder}${file}.ts`)] as const));
const drafts = modules.flatMap(([file, made]) =>
  [made, made.default ?? {}]
    .flatMap((each) => Object.entries(each))
    .filter((entry): entry is [string, Draft] => entry[1] instanceof Draft)
    .map(([name, draft]) => [`${file} ${name}`, draft] as const),
);

function* all(draft: Draft): Generator<Draft> {
  yield draft;
  for (const child of draft.children) yield* all(child);
}

const isButton = ({ parts }: Draft) => parts.some(({ type }) => type === Button || type.prototype instanceof Button);
const isPriceButton = ({ parts }: Draft) => parts.some(({ type }) => type === PriceButton);
const wordsOn = ({ parts }: Draft) => parts.map(({ fields }) => String(Reflect.get(fields, 'text') ?? ''));

it.each(drafts)('%s can be built, and a finger finds all its buttons', (path, draft) => {
  compile(path, draft);
  const narrow = [...all(draft)]
    .filter(isButton)
    .filter(({ data: { size = [0, 0], touch = [0, 0], scale = [1, 1] } }) =>
      [0, 1].some((side) => Math.max(size[side] ?? 0, touch[side] ?? 0) * (scale[side] ?? 1) < space.touch),
    );
  expect(narrow.map(({ data }) => data.name)).toEqual([]);
});

/** They tell what something costs, and only open the window where it is paid. */
const SIGNS = ['remote/-bank/banktask/bank_task_view default', 'sample/bankTask default'];

it('what is paid with money has a button that costs', () => {
  const costs = (button: Draft) =>
    /^(buy|pay)/.test(button.data.name ?? '') || [...all(button)].flatMap(wordsOn).some((words) => /[¥￥]/.test(words));
  const plain = drafts.filter(([, draft]) =>
    [...all(draft)].some((each) => isButton(each) && !isPriceButton(each) && costs(each)),
  );
  expect(plain.map(([name]) => name).sort()).toEqual(SIGNS);
});

/** They lie over a page that goes on hearing fingers. */
const OVERLAYS =
  /(tips|window|status_bar|main|tab|tutorial|screen_touch|animation|achieve_task|event_news|firefly_event_anim|card_function)(_view)?( |$)/;
const keepsFingers = (draft: Draft) => {
  const { size = [0, 0], inactive } = draft.data;
  const takes = isButton(draft) || draft.parts.some(({ type }) => type === BlockInput);
  return takes && !inactive && size[0] >= 750 && size[1] >= 1334;
};

it('a page without a mask stands on a ground that lets no finger through', () => {
  const isPage = ({ parts }: Draft) =>
    parts.some(({ type, fields }) => type === ViewOptions && Reflect.get(fields, 'showMask') === false);
  const pages = drafts.filter(([name, draft]) => isPage(draft) && !OVERLAYS.test(name));
  const open = pages.filter(([, page]) => ![...all(page)].some(keepsFingers));
  expect([pages.length > 0, open.map(([name]) => name)]).toEqual([true, []]);
});

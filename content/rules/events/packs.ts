import type { Inspection } from '../Inspection';

/** Names of events, by the column `actType` of their packs. Their pack windows have space for only three packs. */
const THREE_PACKS = { 13: 'balloons', 15: 'fireflies', 17: 'the workshop', 18: 'the candy town', 20: 'the mini board' };

export function checkEventPacks({ rows, report, checkText }: Inspection): void {
  checkText('texts', 'UI_national_comingsoon', 16);
  for (const [kind, event] of Object.entries(THREE_PACKS)) {
    const packs = rows('gifts').filter(({ actType }) => actType === kind).length;
    if (packs > 3) report('gifts', `has ${packs} packs for ${event}, but the window shows 3`);
  }
}

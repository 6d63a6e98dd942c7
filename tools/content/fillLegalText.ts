import { buildSettings } from '#platform/buildSettings';
import { withPlace } from './withPlace';

const ODDS_MARK = '{odds}';

/** Replaces the marks in a legal text: the company, its mail address, and the odds of all random rewards. */
export async function fillLegalText(text: string): Promise<string> {
  const { company, contactEmail } = buildSettings;
  const filled = text.replaceAll('{company}', company).replaceAll('{email}', contactEmail);
  if (!filled.includes(ODDS_MARK)) return filled;
  // Not imported at the top of the file, because this import fails without the code from `npm run generate`.
  const { oddsText } = await withPlace('the odds', () => import('#content/odds'));
  return filled.replace(ODDS_MARK, await withPlace('the odds', oddsText));
}

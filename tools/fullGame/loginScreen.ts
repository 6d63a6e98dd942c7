import { Toggle } from '#engine/components/Toggle';
import { engine } from '#engine/Engine';
import { type OpenButton, openButtons } from './readScreen';

/** Buttons that lead into the game, the most urgent ones first. */
const BUTTONS = [/^(yes|retry|sure|ok)_(btn|button)$|^btn$/, /^toggle_btn$/, /_login_btn$/, /close/];

const isTicked = ({ path }: OpenButton): boolean =>
  engine.root.child(path.slice(1))?.getComponent(Toggle)?.checked === true;

/**
 * Returns the button that a player taps next to log in: accepts the privacy policy, tries again, logs in, or closes a
 * message. undefined if there is none.
 */
export function findLoginButton(): OpenButton | undefined {
  const buttons = openButtons().filter((button) => !isTicked(button));
  return BUTTONS.map((name) => buttons.findLast((button) => name.test(button.name))).find(Boolean);
}

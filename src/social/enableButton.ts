import type { Button } from '#engine/components/Button';
import type { ButtonColor } from '#framework/constants/style';
import { paintButton } from '#framework/widgets/paintButton';

/** Enables a button, or disables it and makes it grey. */
export function enableButton(button: Button | undefined, color: ButtonColor, isEnabled: boolean): void {
  if (!button) return;
  button.interactable = isEnabled;
  paintButton(button.node, isEnabled ? color : 'grey');
}

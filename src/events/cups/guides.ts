import { Entry } from '#framework/Entry';
import { isNew, level } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/*
 * Registers the tutorials about the first cup: its tab, the cabinet with trophies, how to win a cup, and how to start
 * it.
 */

const rules = () => Entry.getController('CupController');
const list = () => Entry.getController('CupListViewController');
const isListOpen = () => list()?.isViewVisible ?? false;
/** The list entry of a cup that the player can start now. */
const cell = () => list()?.getView()?.cellOf(rules()?.getFristCupData()?.cupId);

registerGuide('ClickCupTabChecker', '210057', (name) => isNew(name) && level() >= (rules()?.levelLimit ?? 12));
registerGuide('CupIntroChecker', '210058', (name) => isNew(name) && isListOpen());
registerGuide('CupUnlockChecker', '210061', (name) => isNew(name) && isListOpen() && cell() !== undefined);
registerGuide('CupStartChecker', '210064', (name) => isNew(name) && isListOpen() && cell() !== undefined);

registerLocation('MyCupEntry', () => list()?.getView()?.getNodeWithName('icon_trophy'));
registerLocation('CupChallenge', () => cell()?.node);
registerLocation('CupChallengeTask', () => cell()?.getNodeWithName('label_trophy'));
registerLocation('StartChallenge', () => cell()?.getNodeWithName('initiate_btn'));

// The tutorial does not wait until the explanation is closed.
registerStep('CupChallengeTask', () => void cell()?.explain());
registerStep('StartChallenge', () => cell()?.start());

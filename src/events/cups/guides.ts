import { Entry } from '#framework/Entry';
import { isNew, level } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/* The way into the first cup: the tab, the cabinet, how a cup is won, and its start. */

const rules = () => Entry.getController('CupController');
const list = () => Entry.getController('CupListViewController');
const isListOpen = () => list()?.isViewVisible ?? false;
/** The cell of the cup that can be begun. */
const cell = () => list()?.getView()?.cellOf(rules()?.getFristCupData()?.cupId);

registerGuide('ClickCupTabChecker', '210057', (name) => isNew(name) && level() >= (rules()?.levelLimit ?? 12));
registerGuide('CupIntroChecker', '210058', (name) => isNew(name) && isListOpen());
registerGuide('CupUnlockChecker', '210061', (name) => isNew(name) && isListOpen() && cell() !== undefined);
registerGuide('CupStartChecker', '210064', (name) => isNew(name) && isListOpen() && cell() !== undefined);

registerLocation('MyCupEntry', () => list()?.getView()?.getNodeWithName('icon_trophy'));
registerLocation('CupChallenge', () => cell()?.node);
registerLocation('CupChallengeTask', () => cell()?.getNodeWithName('label_trophy'));
registerLocation('StartChallenge', () => cell()?.getNodeWithName('initiate_btn'));

// The player reads as long as he likes.
registerStep('CupChallengeTask', () => void cell()?.explain());
registerStep('StartChallenge', () => cell()?.start());

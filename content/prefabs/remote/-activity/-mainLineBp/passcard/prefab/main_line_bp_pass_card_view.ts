import { dailyScreen } from '../../../../../kit/daily';

/** Twenty-eight days of small tasks. */
export default dailyScreen('main_line_bp_pass_card_view');

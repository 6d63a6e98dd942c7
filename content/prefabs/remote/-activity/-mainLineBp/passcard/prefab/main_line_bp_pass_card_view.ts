import { dailyScreen } from '../../../../../kit/daily';

/** The page of the daily tasks and their pass. */
export default dailyScreen('main_line_bp_pass_card_view');

import { boardScreen } from '../../../../kit/boardScreen';

export default boardScreen('cup_board_view');

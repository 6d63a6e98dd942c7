import { boardScreen } from '../../../kit/boardScreen';

export default boardScreen('board_view');

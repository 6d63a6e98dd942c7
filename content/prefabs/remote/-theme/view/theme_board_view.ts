import { themePage } from '../../../kit/themes';

export default themePage('theme_board_view', '换上');

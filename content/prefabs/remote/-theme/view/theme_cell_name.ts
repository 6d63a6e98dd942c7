import { themeCells } from '../../../kit/themes';

export default themeCells.theme_cell_name();

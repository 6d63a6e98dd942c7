import { themePage } from '../../../kit/themes';

export default themePage('theme_npc_view', '就请他们');

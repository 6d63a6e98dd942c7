import { cloth } from '../../../../kit/cloth';

/** Peach blossom. */
export default cloth(0xffc9d3);

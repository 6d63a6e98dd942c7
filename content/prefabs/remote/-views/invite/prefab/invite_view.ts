import { invitation } from '../../../../kit/invitation';

/** The page for inviting friends. On WeChat, a second tab shows the tasks of the game club. */
export default invitation('invite_view');

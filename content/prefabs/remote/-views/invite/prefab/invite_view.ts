import { invitation } from '../../../../kit/invitation';

/** The page for inviting friends. On some platforms, a second tab shows tasks of the players' club. */
export default invitation('invite_view');

import { invitation } from '../../../../kit/invitation';

/** Milestones of friends who came; on some hosts a second tab for the players' club. */
export default invitation('invite_view');

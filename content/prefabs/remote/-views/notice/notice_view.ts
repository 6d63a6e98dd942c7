import { noticeBoard } from '../../../kit/noticeBoard';

/** An announcement from the server, or a warning about fraud if there is none. */
export default noticeBoard('notice_view');

import { noticeBoard } from '../../../kit/noticeBoard';

/** The latest announcement, or advice against fraud if there is none. */
export default noticeBoard('notice_view');

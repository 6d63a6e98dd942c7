import { noticeBoard } from '../../../kit/noticeBoard';

/** The latest announcement, or a warning about fraud if there is none. */
export default noticeBoard('notice_view');

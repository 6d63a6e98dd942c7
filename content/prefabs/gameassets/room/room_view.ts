import { roomScreen } from '../../kit/roomScreen';

export default roomScreen('room_view');

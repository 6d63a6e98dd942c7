import { artOf } from '../../../../../kit/art';
import { prizeBook } from '../../../../../kit/prizeBook';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');

export default prizeBook('monopoly_award_record_view', { title: '旅行手账', signs: art.atlas });

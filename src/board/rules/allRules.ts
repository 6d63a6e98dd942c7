/** Registers the rules of all items and props for tests. The game registers them in generated code. */
import './processors/ActivityResourceItemProcessor';
import './processors/AutoProduceItemProcessor';
import './processors/BoxProduceItemProcessor';
import './processors/DisappearProduceItemProcessor';
import './processors/LegacyDisappearAutoProduceItemProcessor';
import './processors/LegacyDisappearProduceItemProcessor';
import './processors/LevelUpProduceItemProcessor';
import './processors/MainCardBoxProduceItemProcessor';
import './processors/MatchCardBoxProduceItemProcessor';
import './processors/MergeItemProcessor';
import './processors/ResourceItemProcessor';
import './processors/TapProduceItemProcessor';
import './props/BoosterProcessor';
import './props/ScissorProcessor';
import './props/UniversalProcessor';

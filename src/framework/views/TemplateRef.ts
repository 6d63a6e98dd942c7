import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { componentByName } from '#engine/metadata';
import type { NodeHolder } from './NodeHolder';

/** What a registered reference class offers: its fields are filled from the template's holder. */
export interface IBind {
  bind(holder: NodeHolder): void;
}

const known: Record<string, unknown> = { Label, Button, button: Button };

/**
 * The named nodes of a template as fields: "start_time" is `startTime`; "time$Label" is `time` for the node and
 * `timeLabel` for its label.
 */
export class TemplateRef implements IBind {
  readonly [field: string]: unknown;

  bind(holder: NodeHolder): void {
    const fields = this as Record<string, unknown>;
    for (const node of holder.nodes) {
      if (!node) continue;
      const [base = '', types = ''] = node.name.split('$');
      const field = base.replace(/_+(\w)/g, (_all, letter: string) => letter.toUpperCase());
      fields[field] = node;
      for (const type of types.split('|').filter(Boolean)) {
        const wanted = componentByName(type) ?? known[type];
        // Names may speak of parts that other machines have.
        fields[field + type] = wanted && node.components.find((each) => each instanceof (wanted as typeof Label));
      }
    }
  }
}

import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { componentByName } from '#engine/metadata';
import type { NodeHolder } from './NodeHolder';

/** A class whose fields are filled with the nodes of a prefab. */
export interface IBind {
  bind(holder: NodeHolder): void;
}

const known: Record<string, unknown> = { Label, Button, button: Button };

/**
 * The named nodes of a prefab as fields. The node "start_time" becomes `startTime`. The node "time$Label" becomes
 * `time`, and its label becomes `timeLabel`.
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
        // The name may contain a component that does not exist in this engine. Then the field is undefined.
        fields[field + type] = wanted && node.components.find((each) => each instanceof (wanted as typeof Label));
      }
    }
  }
}

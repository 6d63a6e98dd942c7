/*
 * Keeps a static map of pipelines by name, so that callers can flow, stop or remove the same
 * pipeline without holding a reference to it. Most work goes through `pipelineFrom`, which accepts
 * a name or a pipeline.
 */
import { Context } from './Context';
import { Pipeline, type PipelineComplete } from './Pipeline';

/** Creates pipelines and finds them by name. */
export class WorkflowKit {
  private static readonly pipelines = new Map<string, Pipeline>();

  static getOrCreatePipeline(name: string): Pipeline {
    return WorkflowKit.pipelines.get(name) ?? WorkflowKit.createPipeline(name);
  }

  /** Replaces an earlier pipeline of the same name. */
  static createPipeline(name: string): Pipeline {
    // Each pipeline gets its own context, because the constructor of `Pipeline` clears the one it
    // is given.
    const pipeline = new Pipeline(name, new Context());
    WorkflowKit.pipelines.set(name, pipeline);
    return pipeline;
  }

  static pipelineFrom(wanted: Pipeline | string | undefined, isOptional = false): Pipeline | undefined {
    // A pipeline object is returned as it is, even if it is not in the map. `isOptional` matters
    // only for names.
    if (typeof wanted !== 'string') return wanted;
    const pipeline = WorkflowKit.pipelines.get(wanted);
    if (!pipeline && !isOptional) throw new Error(`Pipeline [${wanted}] is not defined.`);
    return pipeline;
  }

  static flowPipeline(wanted: Pipeline | string, complete?: PipelineComplete, input?: unknown): void {
    WorkflowKit.pipelineFrom(wanted)?.flow(complete, input);
  }

  static stopPipeline(wanted: Pipeline | string): void {
    WorkflowKit.pipelineFrom(wanted)?.stop();
  }

  static removePipeline(wanted: Pipeline | string): void {
    const pipeline = WorkflowKit.pipelineFrom(wanted, true);
    // Only the entry is removed. A pipeline that is flowing goes on.
    if (pipeline) WorkflowKit.pipelines.delete(pipeline.name);
  }

  static hasPipeline(name: string): boolean {
    return WorkflowKit.pipelines.has(name);
  }
}

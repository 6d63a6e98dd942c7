import { Logger } from '../host/Logger';

export type RouteHandler = (data: unknown) => void;

interface Route {
  readonly path: string;
  readonly handler: RouteHandler | undefined;
}

/** Finds the function that is registered for a path, and calls it with data. */
export class Router {
  private static readonly _routes: Route[] = [];

  /**
   * Registers `handler` for paths that match the regular expression `path`. If several routes match, the first one is
   * used. Does nothing if an earlier route already matches the text of `path`.
   */
  static registerRouteHandler(path: string, handler: RouteHandler): void {
    if (Router.isPathRouted(path)) Logger.info(`[Router] route ${path} already exists`);
    else Router._routes.push({ path, handler });
  }

  static isPathRouted(path: string): boolean {
    return Router.findRoute(path) !== undefined;
  }

  static route(path: string, data?: unknown): void {
    Router.findRoute(path)?.handler?.(data);
  }

  static findRoute(path: string): Route | undefined {
    return Router._routes.find((route) => route.path && new RegExp(route.path).test(path));
  }
}

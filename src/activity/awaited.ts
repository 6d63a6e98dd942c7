/* What the frame of live events asks of features above it, each as its own feature defines it. */

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CircleTaskController: {
      /** Notes the day of this login, before the new day begins. */
      handleGameClubCache(): void;
    };
  }
}

export {};

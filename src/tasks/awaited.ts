/** It may speak before an order is handed in. */
export interface OrderPrompt {
  /** Rejects when the player cancels. */
  showPrompt(): Promise<void>;
}

import { LoadingManager } from './LoadingManager';

/** Blocks touches until `promise` has settled, and shows the loading indicator if that takes long. */
export async function showLoadingDuring<T>(promise: Promise<T>): Promise<T> {
  const spinner = LoadingManager.instance?.showLoading();
  try {
    return await promise;
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}

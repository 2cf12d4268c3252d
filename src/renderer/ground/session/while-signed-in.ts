import { useAuthStore } from './auth-store';

const currentUserId = () => useAuthStore.getState().user?.id;

/**
 * The outcome of a request, as long as the user who sent it is the one signed in; after that it never comes. What one
 * has begun must not go on in the name of the next.
 */
export function whileSignedIn<Result>(request: Promise<Result>): Promise<Result> {
  const userId = currentUserId();
  const isSignedIn = () => currentUserId() === userId;
  return new Promise((resolve, reject) => {
    request.then(
      (result) => isSignedIn() && resolve(result),
      (failure: unknown) => isSignedIn() && reject(failure),
    );
  });
}

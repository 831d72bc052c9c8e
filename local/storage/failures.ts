import { Refused } from '../host.ts';

/** The hosted project answers status 400 to nearly everything and puts the real one into the body. */
export class StorageFailure extends Error {
  constructor(
    readonly code: number,
    readonly error: string,
    message: string,
  ) {
    super(message);
  }
}

export const noObject = () => new StorageFailure(404, 'not_found', 'Object not found');
export const noBucket = () => new StorageFailure(404, 'Bucket not found', 'Bucket not found');
export const badRequest = (message: string) => new StorageFailure(400, 'Invalid request', message);

function known(error: unknown): StorageFailure | null {
  if (error instanceof StorageFailure) return error;
  if (error instanceof Refused) return new StorageFailure(403, 'Unauthorized', error.message);
  const { code, message } = error as { code?: string; message?: string };
  if (code === '42501') return new StorageFailure(403, 'Unauthorized', message ?? '');
  if (code === '23505') return new StorageFailure(409, 'Duplicate', 'The resource already exists');
  if (code === 'P0001') return new StorageFailure(400, 'Database error', message ?? '');
  return null;
}

/** The answer to a refused request; anything unforeseen is thrown on. */
export function refusal(error: unknown): Response {
  const failure = known(error);
  if (!failure) throw error;
  const { code, message } = failure;
  return Response.json({ statusCode: String(code), error: failure.error, message }, { status: 400 });
}

import { Refused } from '../host.ts';

/** What Postgres says of a failed statement. */
interface DatabaseFailure extends Error {
  code: string;
  detail?: string;
  hint?: string;
}

const isDatabaseFailure = (error: unknown): error is DatabaseFailure =>
  error instanceof Error && 'severity' in error && 'code' in error && typeof error.code === 'string';

const statuses: Record<string, number> = {
  '08': 503,
  '09': 500,
  '0L': 403,
  '0P': 403,
  '23503': 409,
  '23505': 409,
  '25': 500,
  '25006': 405,
  '28': 403,
  '2D': 500,
  '38': 500,
  '39': 500,
  '3B': 500,
  '40': 500,
  '42883': 404,
  '42P01': 404,
  '42P17': 500,
  '53': 503,
  '54': 500,
  '55': 500,
  '57': 500,
  '58': 500,
  F0: 500,
  HV: 500,
  P0: 500,
  P0001: 400,
  XX: 500,
};

function statusOf(code: string, isGuest: boolean) {
  if (code === '42501') return isGuest ? 401 : 403;
  // A procedure may choose its status: sqlstate PT404 answers 404.
  const chosen = /^PT([2-5]\d\d)$/.exec(code)?.[1];
  return chosen ? Number(chosen) : (statuses[code] ?? statuses[code.slice(0, 2)] ?? 400);
}

/** A failed statement in the form that the client library reads; anything else is thrown on. */
export function failureAnswer(error: unknown, isGuest: boolean): Response {
  if (error instanceof Refused) {
    const { status, message, code, extra } = error;
    return Response.json({ code, details: null, hint: null, message, ...extra }, { status });
  }
  if (!isDatabaseFailure(error)) throw error;
  const { code, message, detail, hint } = error;
  return Response.json(
    { code, details: detail ?? null, hint: hint ?? null, message },
    { status: statusOf(code, isGuest) },
  );
}

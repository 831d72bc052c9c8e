import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import type { Database } from '#/core/database';
import { online, SUPABASE_ANON_KEY, SUPABASE_URL } from '#/core/settings';
import { store } from '#/platform/kv';

export type Backend = SupabaseClient<Database>;

const sessionStore = { getItem: store.get, setItem: store.set, removeItem: store.remove };

/** The one client of the backend, or null when none is configured. */
export const supabase: Backend | null = online
  ? createClient<Database>(SUPABASE_URL, SUPABASE_ANON_KEY, {
      auth: {
        storage: sessionStore,
        autoRefreshToken: true,
        persistSession: true,
        detectSessionInUrl: false,
      },
    })
  : null;

/** The client for code that runs only where a backend is configured; its error reads as "no connection". */
export function backend(): Backend {
  if (!supabase) throw new Error('network: no backend is configured');
  return supabase;
}

export const functionUrl = (name: string): string => `${SUPABASE_URL}/functions/v1/${name}`;

export const apiHeaders = (token?: string | null): Record<string, string> => ({
  'Content-Type': 'application/json',
  apikey: SUPABASE_ANON_KEY,
  Authorization: `Bearer ${token || SUPABASE_ANON_KEY}`,
});

/** The data of an answer, or its error thrown: for reads and writes inside `useLoad` and `useAction`. */
export function rows<Data>(answer: { data: Data; error: unknown }): NonNullable<Data> {
  if (answer.error) throw answer.error;
  return answer.data as NonNullable<Data>;
}

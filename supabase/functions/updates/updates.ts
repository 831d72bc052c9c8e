import { json, Refused, redirect, sentence } from '../_shared/answers.ts';
import { openApp } from '../_shared/openApp.ts';
import type { Context, Handler } from '../_shared/serve.ts';
import { told } from '../_shared/told.ts';

/** The places that a shared link may name; anything else never reaches a redirect. */
const PLACES =
  /^(checkin|profile\/[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}|post\/[0-9a-z-]{1,64}|devotion\/\d{4}-\d\d-\d\d)$/i;

async function newestPackage(context: Context) {
  const { data, error } = await context.db
    .from('app_packages')
    .select('version_code, required, size_mb, path')
    .order('version_code', { ascending: false })
    .limit(1)
    .maybeSingle();
  if (error) throw error;
  return data;
}

/** Plain links: news of the app package, the package itself, and the landing of shared links. */
export const updates: Handler = async (request, context) => {
  const query = new URL(request.url).searchParams;
  const apk = query.get('apk');
  if (apk === 'info') {
    const newest = await newestPackage(context);
    if (!newest) return json({});
    return json({
      versionCode: newest.version_code,
      required: newest.required,
      sizeMB: Number(newest.size_mb),
    });
  }
  if (apk) {
    const newest = await newestPackage(context);
    if (!newest) return sentence('There is no app package yet.', 404);
    const path = newest.path.split('/').map(encodeURIComponent).join('/');
    return redirect(`/storage/v1/object/public/app-updates/${path}`);
  }
  const place = query.get('open');
  if (place === null) throw new Refused('This link is not complete.', 404);
  if (!PLACES.test(place)) return told(context, 'nowhere');
  return openApp(request, context, place);
};

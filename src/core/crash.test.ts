import { expect, test } from 'vitest';
import { report } from '#/core/crash';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';

test('a report says what failed, and never with the key to a room or an account', async () => {
  const token = 'eyJhbGciOi.eyJzdWIiOiIx.c2ln-bmF0_dXJl';
  await report(new Error(`could not open wss://rooms/rtc?access_token=${token}&sdk=js`), 'call');
  const kept = (await kv.getText(KEYS.crash)) ?? '';
  expect(JSON.parse(kept)).toMatchObject({
    kind: 'call',
    message: 'could not open wss://rooms/rtc?access_token=…&sdk=js',
  });
  for (const part of token.split('.')) expect(kept).not.toContain(part);
});

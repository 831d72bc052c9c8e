import { useState } from 'react';
import { Text } from 'react-native';
import { sendToChurch } from '#/core/contact';
import { Heard } from '#/core/Heard';
import { Button, Input, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { useEntered } from '#/core/typed';

/** Tells the church what the search should find better. */
export function FeedbackSheet({ query, onClose }: { query: string; onClose(): void }) {
  const ui = useUi();
  const [text, setText] = useEntered('search feedback', '');
  const [sent, setSent] = useState(false);
  const send = () => {
    const words = text.trim();
    if (!words) return;
    sendToChurch(`Didaru Zodevod search feedback\nSearched: ${query.trim() || '(nothing)'}\n\n${words}`);
    setText('');
    setSent(true);
  };
  return (
    <BottomSheet title="Share feedback" onClose={onClose}>
      {sent ? (
        <Heard role="status" style={ui.body}>
          Thank you for helping us make search better.
        </Heard>
      ) : (
        <>
          <Text style={ui.body}>Did search find what you were looking for? Tell us what to improve.</Text>
          <Input
            aria-label="Your feedback"
            placeholder="Your feedback"
            multiline
            value={text}
            onChangeText={setText}
            style={{ minHeight: 110, textAlignVertical: 'top' }}
          />
          <Button look="gold" title="Send" disabled={!text.trim()} onPress={send} />
        </>
      )}
    </BottomSheet>
  );
}

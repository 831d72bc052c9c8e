import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useUi } from '#/core/kit';

interface HelloProps {
  picture?: ReactNode;
  title: string;
  text: string;
  searching: boolean;
}

/** In place of the messages while there are none to show. */
export function Hello({ picture, title, text, searching }: HelloProps) {
  const ui = useUi();
  return (
    <View style={styles.hello}>
      {picture}
      <Text style={ui.emptyTitle}>{searching ? 'No messages found' : title}</Text>
      <Text style={ui.emptyText}>{searching ? 'Try another word.' : text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  hello: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 28 },
});

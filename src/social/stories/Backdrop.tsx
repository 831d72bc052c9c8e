import { StyleSheet, View } from 'react-native';
import { Picture } from '#/core/Picture';

interface Props {
  uri: string;
  onLoad?(): void;
  onError?(): void;
}

/** A whole picture over the screen, with a blurred copy of itself where it doesn't reach. */
export function Backdrop({ uri, onLoad, onError }: Props) {
  return (
    <View style={StyleSheet.absoluteFill}>
      <View aria-hidden style={[StyleSheet.absoluteFill, styles.behind]}>
        <Picture source={{ uri }} blur={28} style={StyleSheet.absoluteFill} />
      </View>
      <View style={[StyleSheet.absoluteFill, styles.shade]} />
      <Picture
        source={{ uri }}
        fit="contain"
        onLoad={onLoad}
        onError={onError}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  behind: { opacity: 0.55 },
  shade: { backgroundColor: 'rgba(0,0,0,0.35)' },
});

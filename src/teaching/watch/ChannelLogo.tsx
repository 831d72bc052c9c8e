import { StyleSheet, View } from 'react-native';
import { FestiveLogo } from '#/core/FestiveLogo';
import { Picture } from '#/core/Picture';
import { GOLD, useTheme } from '#/core/theme';
import logo from '../../../assets/logo.png';

export function ChannelLogo() {
  const { dark } = useTheme();
  return (
    <FestiveLogo
      size={46}
      heartColor={dark ? undefined : '#3A0A3E'}
      fallback={
        <View style={styles.ring}>
          <Picture source={logo} style={styles.logo} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  ring: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: GOLD,
  },
  logo: { width: 38, height: 38, borderRadius: 19 },
});

// @vitest-environment happy-dom
import './screens.test'
